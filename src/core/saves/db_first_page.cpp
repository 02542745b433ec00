// For almost all players, the first page of the database file is identical to that of a newly created file,
// except for some counters. The damaged page is then replaced by the new one, whatever the damage is. Such a
// file is recognised by the names of its tables. If no name can be read, the new page is tried, and kept if
// all tables can then be read. Files of earlier releases contain other SQL text in another order. For these,
// MendFirstPage() flips one bit after the other until it finds the damaged one. This takes a second or two.
#include "core/saves/db_first_page.h"

#include <SQLiteCpp/SQLiteCpp.h>
#include <sqlite3.h>

#include <algorithm>
#include <limits>
#include <memory>

namespace core {

namespace {
using Page = std::span<std::uint8_t>;

// Clears the fields that only matter while a file is in use. A database in memory can't have a log. The
// number of pages follows from the size of the file, and free pages don't matter for reading.
void ClearUsageFields(Page page) {
  constexpr std::size_t WriteVersion = 18, ReadVersion = 19, PageCount = 28, AfterFreePages = 40;
  page[WriteVersion] = page[ReadVersion] = 1;
  std::ranges::fill(page.subspan(PageCount, AfterFreePages - PageCount), std::uint8_t{0});
}

base::Bytes FirstPageOf(SQLite::Database& database) {
  sqlite3_int64 size = 0;
  const std::unique_ptr<unsigned char, void (*)(void*)> file(
      sqlite3_serialize(database.getHandle(), "main", &size, 0), sqlite3_free);
  if (!file) throw std::bad_alloc();
  base::Bytes page(file.get(), file.get() + database.execAndGet("PRAGMA page_size").getInt());
  ClearUsageFields(page);
  return page;
}

// How many of a new file's tables can be found by their names in the damaged page.
struct KnownTables {
  int same = 0;  // the name and the root page are at the same position as in a new file
  int other = 0;
  int missing = 0;
};

KnownTables FindTables(Page page, Page newPage, SQLite::Database& newDatabase) {
  SQLite::Statement entries(
      newDatabase, "SELECT type || name || tbl_name, char(rootpage) FROM sqlite_master WHERE type = 'table'");
  KnownTables found;
  while (entries.executeStep()) {
    const std::string names = entries.getColumn(0).getString();
    const std::string entry = names + entries.getColumn(1).getString();
    const std::size_t place = base::AsText(page).find(names);
    if (place == std::string_view::npos)
      ++found.missing;
    else if (place == base::AsText(newPage).find(entry) &&
             base::AsText(page).substr(place).starts_with(entry))
      ++found.same;
    else
      ++found.other;
  }
  return found;
}

// Opens a database in memory, without copying the bytes.
SQLite::Database Open(base::Bytes& file) {
  SQLite::Database database(":memory:", SQLite::OPEN_READWRITE);
  const auto size = static_cast<sqlite3_int64>(file.size());
  database.check(sqlite3_deserialize(database.getHandle(), "main", file.data(), size, size,
                                     SQLITE_DESERIALIZE_READONLY));
  return database;
}

// Checks the tables one by one. A check of the whole file would report its free pages as errors, because the
// new first page doesn't list them.
bool HasIntactTables(base::Bytes& file, SQLite::Database& newDatabase) {
  SQLite::Statement tables(newDatabase, "SELECT name FROM sqlite_master WHERE type = 'table'");
  try {
    SQLite::Database database = Open(file);
    while (tables.executeStep())
      if (database.execAndGet("PRAGMA quick_check(" + tables.getColumn(0).getString() + ")").getString() !=
          "ok")
        return false;
    return true;
  } catch (const SQLite::Exception&) {
    return false;
  }
}

// Returns the number of columns in all tables, or std::nullopt if the game can't use the tables.
std::optional<int> CountColumns(base::Bytes& file, const DbSchema& schema) {
  SQLite::Database database = Open(file);
  if (!HasEveryColumn(database, schema)) return std::nullopt;
  return database.execAndGet("SELECT TOTAL(ncol) FROM pragma_table_list").getInt();
}

void UndoFlippedBit(base::Bytes& file, Page page, const DbSchema& schema) {
  for (std::uint8_t& byte : page) {
    const std::uint8_t damaged = byte;
    // Other values of the byte may be valid, too. For example, a comma instead of a space adds a column. So
    // choose the value that leads to the fewest columns.
    std::pair<int, std::uint8_t> best{std::numeric_limits<int>::max(), damaged};
    for (int bit = 0; bit < 8; ++bit) {
      byte = static_cast<std::uint8_t>(damaged ^ 1 << bit);
      if (const auto columns = CountColumns(file, schema)) best = std::min(best, std::pair(*columns, byte));
    }
    byte = best.second;
    if (byte != damaged) return;
  }
}
}  // namespace

void MendFirstPage(base::Bytes& file, const DbSchema& schema) {
  Page page;
  KnownTables known;
  for (std::int64_t version = schema.version; version >= 0; --version) {
    SQLite::Database newDatabase = MakeNewDatabase(schema, version);
    base::Bytes newPage = FirstPageOf(newDatabase);
    if (file.size() < newPage.size()) return;
    page = Page(file).first(newPage.size());
    known = FindTables(page, newPage, newDatabase);
    // One table may be in a different position, because its entry may be the damaged part.
    const bool isNew = known.same > known.other && known.other <= 1;
    const bool isLost = known.same + known.other == 0;
    if (!isNew && !isLost) continue;
    std::ranges::swap_ranges(page, newPage);
    if (isNew || HasIntactTables(file, newDatabase)) return;
    std::ranges::swap_ranges(page, newPage);
  }
  ClearUsageFields(page);
  const bool hasSeveralErrors = known.missing > 1;
  if (!hasSeveralErrors && !CountColumns(file, schema)) UndoFlippedBit(file, page, schema);
}

}  // namespace core
