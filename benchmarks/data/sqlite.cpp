#include "benchmarks/data/sqlite.h"

#include "benchmarks/data/samples.h"

#include <stdexcept>

namespace kwv {

void Run(sqlite3* database, const char* sql) {
    if (sqlite3_exec(database, sql, nullptr, nullptr, nullptr) != SQLITE_OK)
        throw std::runtime_error(sqlite3_errmsg(database));
}

Database SamplesInSqlite() {
    sqlite3* opened = nullptr;
    sqlite3_open(":memory:", &opened);
    Database database(opened);
    Run(opened, "CREATE TABLE samples (number INTEGER, amount INTEGER, account INTEGER, price REAL, weight REAL, "
                "day REAL, is_open INTEGER, name TEXT, city TEXT, note TEXT)");
    sqlite3_stmt* insert = nullptr;
    sqlite3_prepare_v2(opened, "INSERT INTO samples VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)", -1, &insert, nullptr);
    const auto bind_text = [&](int column, const std::string& text) {
        sqlite3_bind_text(insert, column, text.data(), int(text.size()), SQLITE_STATIC);
    };
    Run(opened, "BEGIN");
    for (const Sample& sample : Samples()) {
        sqlite3_bind_int(insert, 1, sample.Number);
        sqlite3_bind_int(insert, 2, sample.Amount);
        sqlite3_bind_int64(insert, 3, sample.Account);
        sqlite3_bind_double(insert, 4, sample.Price);
        sample.HasWeight ? sqlite3_bind_double(insert, 5, sample.Weight) : sqlite3_bind_null(insert, 5);
        sqlite3_bind_double(insert, 6, sample.Day);
        sqlite3_bind_int(insert, 7, sample.IsOpen);
        bind_text(8, sample.NameUtf8);
        bind_text(9, sample.CityUtf8);
        bind_text(10, sample.NoteUtf8);
        sqlite3_step(insert);
        sqlite3_reset(insert);
    }
    Run(opened, "COMMIT");
    sqlite3_finalize(insert);
    return database;
}

}  // namespace kwv
