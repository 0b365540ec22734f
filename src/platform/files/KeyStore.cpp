/*
 * Keeps a map of names and texts in one file, encoded as CBOR and sealed with libsodium's
 * secretbox under a key from a second file. get, set and remove go back to the disk: load reads
 * and unseals the whole map, and save seals and writes the whole map again. No entries are held in
 * memory between calls, so changes have to come one after another, or the later save drops the
 * earlier change.
 */
#include "platform/files/KeyStore.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"

#include <nlohmann/json.hpp>
#include <sodium.h>

#include <stdexcept>

namespace platform {
namespace {

void prepare() {
    // Runs once; a failure is remembered and throws again at each later call.
    static const int result = sodium_init();
    if (result < 0)
        throw std::runtime_error("No source of random keys");
}

std::string randomBytes(std::size_t count) {
    std::string bytes(count, '\0');
    randombytes_buf(bytes.data(), count);
    return bytes;
}

const unsigned char* raw(std::string_view bytes) {
    return reinterpret_cast<const unsigned char*>(bytes.data());
}

/// A random nonce, and then the text, encrypted and signed with the key.
std::string seal(std::string_view text, std::string_view key) {
    // The key is used again from save to save, so each text needs a nonce of its own. For 10 bytes
    // of text the result is 24 + 16 + 10 = 50 bytes. The pointer is taken after the resize, which
    // may move the bytes.
    std::string sealed = randomBytes(crypto_secretbox_NONCEBYTES);
    sealed.resize(sealed.size() + crypto_secretbox_MACBYTES + text.size());
    auto* nonce = reinterpret_cast<unsigned char*>(sealed.data());
    crypto_secretbox_easy(nonce + crypto_secretbox_NONCEBYTES, raw(text), text.size(), nonce, raw(key));
    return sealed;
}

/// None when the bytes were not sealed with this key, or are damaged.
std::optional<std::string> unseal(std::string_view sealed, std::string_view key) {
    constexpr std::size_t overhead = crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES;
    // Below this size the subtraction would wrap around. The key's length is checked here because
    // load passes it on unchecked.
    if (sealed.size() < overhead || key.size() != crypto_secretbox_KEYBYTES)
        return std::nullopt;
    std::string text(sealed.size() - overhead, '\0');
    const std::string_view encrypted = sealed.substr(crypto_secretbox_NONCEBYTES);
    const int result = crypto_secretbox_open_easy(reinterpret_cast<unsigned char*>(text.data()), raw(encrypted),
                                                  encrypted.size(), raw(sealed), raw(key));
    return result == 0 ? std::optional(text) : std::nullopt;
}

} // namespace

std::optional<std::string> KeyStore::get(const std::string& name) const {
    const Entries entries = load();
    const std::string* entry = findIn(entries, name);
    return entry ? std::optional(*entry) : std::nullopt;
}

void KeyStore::set(const std::string& name, std::string_view bytes) {
    Entries entries = load();
    entries[name] = bytes;
    save(entries);
}

void KeyStore::remove(const std::string& name) {
    Entries entries = load();
    if (entries.erase(name) > 0)
        save(entries);
}

void KeyStore::clear() {
    // Neither file is read first, so this also works when they are damaged.
    files::remove(entriesFile());
    files::remove(keyFile());
}

void KeyStore::syncLater() const {
    files::syncLater(keyFile());
    files::syncLater(entriesFile());
}

KeyStore::Entries KeyStore::load() const {
    prepare();
    if (!exists(entriesFile()))
        return {};
    const std::string key = exists(keyFile()) ? files::read(keyFile()) : "";
    if (const auto entries = unseal(files::read(entriesFile()), key))
        return nlohmann::json::from_cbor(*entries).get<Entries>();

    // Set aside rather than written over, since nothing in it can be made again.
    logError("The key store can't be read and starts anew");
    files::move(entriesFile(), _directory / "keystore.damaged", files::Existing::replace);
    return {};
}

void KeyStore::save(const Entries& entries) const {
    prepare();
    std::string key = exists(keyFile()) ? files::read(keyFile()) : "";
    // A new key is written before the entries, so that none are stored under a key that wasn't. It
    // may differ from the old one, as save replaces all the entries.
    if (key.size() != crypto_secretbox_KEYBYTES) {
        key = randomBytes(crypto_secretbox_KEYBYTES);
        files::write(keyFile(), key, files::Durable::soon);
    }
    const std::vector<std::uint8_t> encoded = nlohmann::json::to_cbor(entries);
    files::write(entriesFile(), seal({reinterpret_cast<const char*>(encoded.data()), encoded.size()}, key),
                 files::Durable::soon);
}

} // namespace platform
