#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

struct sqlite3;

namespace StandIns {

/// One SQLite file, or ":memory:". Values are always bound, never put into the text of a statement.
class Database {
public:
    using Row = std::vector<std::string>;

    explicit Database(const std::string& file);
    ~Database();
    Database(const Database&) = delete;

    std::vector<Row> Run(const std::string& statement, const std::vector<std::string>& values = {});
    /// The first value of the first row.
    std::optional<std::string> One(const std::string& statement, const std::vector<std::string>& values = {});

    /// All that is done until `Keep` happens together or not at all.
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
    const std::string _file; // errors name it
    sqlite3* _handle = nullptr;
};

}
