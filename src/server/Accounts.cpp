#include "server/Accounts.h"

#include "server/Digest.h"

#include <sodium.h>

#include <ctime>
#include <stdexcept>

namespace server {

namespace {

constexpr std::int64_t codeLifetime = 600;
constexpr std::int64_t hour = 3600;
constexpr std::size_t randomBytes = 24;

std::string hex(const std::string& bytes) {
    std::string digits(2 * bytes.size() + 1, '\0');
    sodium_bin2hex(digits.data(), digits.size(), reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    digits.pop_back();
    return digits;
}

std::string randomText() {
    std::string bytes(randomBytes, '\0');
    randombytes_buf(bytes.data(), bytes.size());
    return hex(bytes);
}

/// Whether it can be a text of that kind, be it another server's.
bool isRandomText(const std::string& text) {
    return text.size() == 2 * randomBytes && text.find_first_not_of("0123456789abcdef") == std::string::npos;
}

std::int64_t now() {
    return std::time(nullptr);
}

} // namespace

Accounts::Accounts(Database& database) : _database(database) {
    if (sodium_init() < 0)
        throw std::runtime_error("no source of random texts");
    _database.ensureTable("account", {"id blob primary key", "key blob unique", "device blob"});
    _database.ensureTable("link", {"network text", "id blob", "account blob"},
                          "primary key (network, id), unique (network, account)");
    _database.ensureTable("code", {"digest blob primary key", "account blob", "device blob", "end integer"});
    _database.ensureTable("session", {"digest blob primary key", "account blob", "device blob", "end integer"});
}

Accounts::SignIn Accounts::signIn(const std::string& secret) {
    Database::Transaction transaction(_database);
    const std::string own = isRandomText(secret) ? secret : randomText();
    const std::string key = "anonymous " + own;
    const auto known = _database.run("select id from account where key = ?", {digest(key)});
    SignIn signIn = open(known.empty() ? addAccount(key) : known[0][0]);
    signIn.secret = own;
    transaction.commit();
    return signIn;
}

Accounts::SignIn Accounts::signIn(const External& player) {
    Database::Transaction transaction(_database);
    std::optional<std::string> account = accountOf(player);
    if (!account) {
        account = addAccount(randomText());
        _database.run("insert into link (network, id, account) values (?, ?, ?)",
                      {player.network, player.id, *account});
    }
    const SignIn signIn = open(*account);
    transaction.commit();
    return signIn;
}

Accounts::Linking Accounts::link(const std::string& account, const External& player) {
    Database::Transaction transaction(_database);
    if (const auto owner = accountOf(player))
        return *owner == account ? Linking::done : Linking::taken;
    if (linkOf(account, player.network))
        return Linking::hasOther;
    _database.run("insert into link (network, id, account) values (?, ?, ?)", {player.network, player.id, account});
    transaction.commit();
    return Linking::done;
}

std::optional<std::string> Accounts::accountOf(const External& player) {
    const auto found =
        _database.run("select account from link where network = ? and id = ?", {player.network, player.id});
    return found.empty() ? std::nullopt : std::optional(found[0][0]);
}

std::optional<Accounts::External> Accounts::linkOf(const std::string& account, const std::string& network) {
    const auto found = _database.run("select id from link where network = ? and account = ?", {network, account});
    return found.empty() ? std::nullopt : std::optional(External{network, found[0][0]});
}

std::string Accounts::addAccount(const std::string& key) {
    const std::string account = randomText();
    _database.run("insert into account (id, key, device) values (?, ?, '')", {account, digest(key)});
    return account;
}

Accounts::SignIn Accounts::open(const std::string& account) {
    const std::string code = randomText();
    _database.run("delete from code where end < ?", {now()});
    _database.run("insert into code (digest, account, end) values (?, ?, ?)",
                  {digest(code), account, now() + codeLifetime});
    return {.account = account, .code = code};
}

std::optional<std::string> Accounts::authorize(const std::string& account, const std::string& code,
                                               const std::string& device, int hours) {
    Database::Transaction transaction(_database);
    // The device may come again: the first answer can be lost.
    const auto taken = _database.run("update code set device = ? where digest = ? and account = ? and end > ? and "
                                     "(device is null or device = ?) returning 1",
                                     {device, digest(code), account, now(), device});
    if (taken.empty())
        return {};
    const std::string token = randomText();
    _database.run("delete from session where end < ?", {now()});
    _database.run("insert into session (digest, account, device, end) values (?, ?, ?, ?)",
                  {digest(token), account, device, now() + hours * hour});
    _database.run("update account set device = ? where id = ?", {device, account});
    transaction.commit();
    return token;
}

Accounts::Session Accounts::session(const std::string& token) {
    const auto found = _database.run("select account.id, account.device = session.device from session "
                                     "join account on account.id = session.account where digest = ? and end > ?",
                                     {digest(token), now()});
    if (found.empty())
        return {};
    const bool isHere = found[0][1] == "1";
    return {.state = isHere ? Session::State::valid : Session::State::elsewhere, .account = found[0][0]};
}

std::string Accounts::deviceOf(const std::string& account) {
    return _database.run("select device from account where id = ?", {account}).at(0)[0];
}

} // namespace server
