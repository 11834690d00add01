#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

struct sqlite3;

namespace StandIns {

/// An SQLite database in a file, or in memory if `file` is ":memory:". Values are always bound, never inserted into the text of a statement.
class Database {
public:
    using Row = std::vector<std::string>;

    explicit Database(const std::string& file);
    ~Database();
    Database(const Database&) = delete;

    std::vector<Row> Run(const std::string& statement, const std::vector<std::string>& values = {});
    /// Returns the first value of the first row.
    std::optional<std::string> One(const std::string& statement, const std::vector<std::string>& values = {});

    /// Rolls back all changes at the end of the scope unless `Keep` was called.
    class Transaction {
    public:
        explicit Transaction(Database& database) : _database(database) { _database.Run("BEGIN IMMEDIATE"); }
        ~Transaction();
        void Keep();

    private:
        Database& _database;
        bool _isKept = false;
    };

private:
    const std::string _file; // for error messages
    sqlite3* _handle = nullptr;
};

}
