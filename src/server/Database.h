#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <variant>
#include <vector>

struct sqlite3;

namespace server {

/// A database in a file, or in memory when there is none. What a query has changed is on the disk when it returns. A
/// file that is damaged is moved aside, and an empty one takes its place. Several servers can share one: each waits for
/// the others.
class Database {
public:
    explicit Database(const std::filesystem::path& file);

    /// Makes a table of such columns as "coins integer", unless the file has it. One that an older server made gets the
    /// columns that it lacks, with 0 for numbers. So they stand in any order there, and whoever adds a row names them.
    void ensureTable(const std::string& name, std::vector<std::string> columns, const std::string& keys = {});

    using Parameter = std::variant<std::int64_t, std::string>;
    /// The columns of a row, numbers in digits.
    using Row = std::vector<std::string>;
    /// Runs one statement, with a parameter for each question mark.
    std::vector<Row> run(const std::string& statement, const std::vector<Parameter>& parameters = {});

    /// What is changed while it stands is kept as a whole, or not at all unless it was committed.
    class Transaction {
    public:
        explicit Transaction(Database& database) : _database(database) { _database.run("begin immediate"); }
        ~Transaction();
        Transaction(const Transaction&) = delete;
        Transaction& operator=(const Transaction&) = delete;

        void commit();

    private:
        Database& _database;
        bool _isOpen = true;
    };

private:
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> _handle;
};

} // namespace server
