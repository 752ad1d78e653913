// The samples in an SQLite database in memory: the yardstick.
#pragma once

#include <memory>
#include <sqlite3.h>

namespace kwv {

struct CloseDatabase {
    void operator()(sqlite3* database) const { sqlite3_close(database); }
};
using Database = std::unique_ptr<sqlite3, CloseDatabase>;

// Table samples: number, amount, account, price, weight, day, is_open, name, city, note. Filled by one prepared
// statement in one transaction.
Database SamplesInSqlite();
void Run(sqlite3* database, const char* sql);

}  // namespace kwv
