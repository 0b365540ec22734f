#include "server/Database.h"

#include <fmt/ranges.h>
#include <sqlite3.h>

#include <algorithm>
#include <cstdio>
#include <stdexcept>

namespace server {

namespace {

using Handle = std::unique_ptr<sqlite3, int (*)(sqlite3*)>;

Handle open(const std::filesystem::path& file) {
    sqlite3* opened = nullptr;
    const int result = sqlite3_open(file.empty() ? ":memory:" : file.c_str(), &opened);
    Handle handle(opened, sqlite3_close);
    if (result != SQLITE_OK)
        throw std::runtime_error("the database " + file.string() + " can't be opened");
    constexpr int patienceMs = 10'000;
    sqlite3_busy_timeout(opened, patienceMs);
    // What opens an account is for its owner's eyes. The files that are made beside this one follow it.
    std::error_code notOurs;
    permissions(file, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write, notOurs);
    return handle;
}

/// One that is merely in use, or that can't be read now, isn't damaged.
bool isDamaged(sqlite3* handle) {
    std::string findings;
    const auto add = [](void* text, int, char** columns, char**) {
        *static_cast<std::string*>(text) += columns[0];
        return 0;
    };
    const int result = sqlite3_exec(handle, "pragma quick_check(1)", add, &findings, nullptr);
    return result == SQLITE_CORRUPT || result == SQLITE_NOTADB || (result == SQLITE_OK && findings != "ok");
}

/// With it go the files that belong to it, which would spoil a new one. An older damaged one stays, too.
void moveAside(const std::filesystem::path& file) {
    const std::string usual = file.string() + ".damaged";
    std::string place = usual;
    for (int number = 2; std::filesystem::exists(place); ++number)
        place = usual + std::to_string(number);
    for (const char* part : {"", "-journal", "-wal", "-shm"})
        if (exists(std::filesystem::path(file.string() + part)))
            std::filesystem::rename(file.string() + part, place + part);
    std::fprintf(stderr, "brisnel_server: the database %s is damaged. It is kept as %s, and all players begin anew.\n",
                 file.c_str(), place.c_str());
}

Handle openWhole(const std::filesystem::path& file) {
    Handle handle = open(file);
    if (!isDamaged(handle.get()))
        return handle;
    handle.reset();
    moveAside(file);
    return open(file);
}

} // namespace

Database::Database(const std::filesystem::path& file) : _handle(openWhole(file)) {
    // Whoever reads the file meanwhile, as with a database browser, holds up nobody. The last to close it leaves all in
    // this one file, of which people make copies.
    run("pragma journal_mode = wal");
    run("pragma synchronous = full");
}

void Database::ensureTable(const std::string& name, std::vector<std::string> columns, const std::string& keys) {
    for (std::string& column : columns)
        if (column.ends_with("integer"))
            column += " default 0";
    Transaction transaction(*this);
    run(fmt::format("create table if not exists {} ({}{}{})", name, fmt::join(columns, ", "), keys.empty() ? "" : ", ",
                    keys));
    const std::vector<Row> known = run("select name from pragma_table_info(?)", {name});
    for (const std::string& column : columns)
        if (std::ranges::find(known, Row{column.substr(0, column.find(' '))}) == known.end())
            run(fmt::format("alter table {} add column {}", name, column));
    transaction.commit();
}

std::vector<Database::Row> Database::run(const std::string& statement, const std::vector<Parameter>& parameters) {
    const auto check = [this](int result) {
        if (result != SQLITE_OK && result != SQLITE_ROW && result != SQLITE_DONE)
            throw std::runtime_error(sqlite3_errmsg(_handle.get()));
        return result;
    };
    sqlite3_stmt* prepared = nullptr;
    check(sqlite3_prepare_v2(_handle.get(), statement.c_str(), -1, &prepared, nullptr));
    const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> query(prepared, sqlite3_finalize);
    for (int place = 0; const Parameter& parameter : parameters) {
        ++place;
        if (const auto* number = std::get_if<std::int64_t>(&parameter))
            check(sqlite3_bind_int64(prepared, place, *number));
        else if (const auto& bytes = std::get<std::string>(parameter); true)
            check(sqlite3_bind_blob(prepared, place, bytes.data(), static_cast<int>(bytes.size()), SQLITE_STATIC));
    }
    std::vector<Row> rows;
    while (check(sqlite3_step(prepared)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int column = 0; column < sqlite3_column_count(prepared); ++column) {
            const auto* bytes = static_cast<const char*>(sqlite3_column_blob(prepared, column));
            row.emplace_back(bytes ? bytes : "", static_cast<std::size_t>(sqlite3_column_bytes(prepared, column)));
        }
    }
    return rows;
}

Database::Transaction::~Transaction() {
    // After some failures, such as a full disk, the database has already gone back by itself.
    if (_isOpen && !sqlite3_get_autocommit(_database._handle.get()))
        sqlite3_exec(_database._handle.get(), "rollback", nullptr, nullptr, nullptr);
}

void Database::Transaction::commit() {
    _database.run("commit");
    _isOpen = false;
}

} // namespace server
