#include "server/Database.h"

#include <sqlite3.h>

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

/// With it go the files that belong to it, which would spoil a new one.
void moveAside(const std::filesystem::path& file) {
    const std::string place = file.string() + ".damaged";
    for (const char* part : {"", "-wal", "-shm"}) {
        std::filesystem::remove(place + part);
        if (exists(std::filesystem::path(file.string() + part)))
            std::filesystem::rename(file.string() + part, place + part);
    }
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
    run("pragma journal_mode = wal");
    run("pragma synchronous = full");
}

std::vector<Database::Row> Database::run(const char* statement, const std::vector<Parameter>& parameters) {
    const auto check = [this](int result) {
        if (result != SQLITE_OK && result != SQLITE_ROW && result != SQLITE_DONE)
            throw std::runtime_error(sqlite3_errmsg(_handle.get()));
        return result;
    };
    sqlite3_stmt* prepared = nullptr;
    check(sqlite3_prepare_v2(_handle.get(), statement, -1, &prepared, nullptr));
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
