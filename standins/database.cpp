/*
 * Runs SQL statements on one SQLite connection and returns all values as text. `One` and the
 * transactions build on `Run`, which turns SQLite's error codes into exceptions that name the
 * file.
 */
#include "standins/database.h"
#include <memory>
#include <sqlite3.h>
#include <stdexcept>

namespace StandIns {

Database::Database(const std::string& file) : _file(file) {
    if (sqlite3_open(file.c_str(), &_handle) == SQLITE_OK) {
        sqlite3_busy_timeout(_handle, 5000);
        return;
    }
    // The message belongs to the handle, so it is copied before the handle is closed. The
    // destructor doesn't run after a throwing constructor, hence the close here.
    const std::string fault = sqlite3_errmsg(_handle);
    sqlite3_close(_handle);
    throw std::runtime_error(file + ": " + fault);
}

Database::~Database() {
    sqlite3_close(_handle);
}

std::vector<Database::Row> Database::Run(const std::string& statement, const std::vector<std::string>& values) {
    const auto check = [this](int code) {
        if (code != SQLITE_OK) throw std::runtime_error(_file + ": " + sqlite3_errmsg(_handle));
    };
    sqlite3_stmt* raw = nullptr;
    check(sqlite3_prepare_v2(_handle, statement.c_str(), -1, &raw, nullptr));
    const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> prepared(raw, sqlite3_finalize);
    // SQLite counts parameters from 1, so `values[0]` fills the first question mark.
    for (std::size_t i = 0; i < values.size(); ++i)
        check(sqlite3_bind_text(raw, static_cast<int>(i) + 1, values[i].data(), static_cast<int>(values[i].size()), SQLITE_TRANSIENT));

    std::vector<Row> rows;
    int code = sqlite3_step(raw);
    for (; code == SQLITE_ROW; code = sqlite3_step(raw)) {
        Row& row = rows.emplace_back();
        for (int column = 0; column < sqlite3_column_count(raw); ++column) {
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(raw, column));
            // NULL becomes an empty string. The byte count is read after the conversion to text,
            // to which it then refers.
            row.emplace_back(text ? text : "", static_cast<std::size_t>(sqlite3_column_bytes(raw, column)));
        }
    }
    if (code != SQLITE_DONE) check(code);
    return rows;
}

std::optional<std::string> Database::One(const std::string& statement, const std::vector<std::string>& values) {
    const auto rows = Run(statement, values);
    return rows.empty() ? std::nullopt : std::optional(rows.front().at(0));
}

Database::Transaction::~Transaction() {
    // The result is ignored, because an exception from `Run` would end the program in a
    // destructor.
    if (!_isKept) sqlite3_exec(_database._handle, "ROLLBACK", nullptr, nullptr, nullptr);
}

void Database::Transaction::Keep() {
    _database.Run("COMMIT");
    // Set after the commit: if that throws, the destructor still rolls back.
    _isKept = true;
}

}
