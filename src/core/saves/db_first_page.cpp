// In nearly every player's file this page is that of a new one, byte for byte, but for some counters. Then it
// is taken from there, whatever was damaged. Such a file is known by the table names that can still be read
// or, when none can, by sound tables wherever a new file has them. A file of an earlier release has other
// texts in another order: in that one the flipped bit is found by flipping each back, which takes a second or
// two.
#include "core/saves/db_first_page.h"

#include <SQLiteCpp/SQLiteCpp.h>
#include <sqlite3.h>

#include <algorithm>
#include <limits>
#include <memory>

namespace core {

namespace {
using Page = std::span<std::uint8_t>;

// Without a log, for in memory there can be none. How many pages there are, the size of the file tells; free
// ones are of no use to a reader.
void ForgetUse(Page page) {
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
  ForgetUse(page);
  return page;
}

// How many of a new file's tables can be found by their names.
struct KnownTables {
  int same = 0;  // their names, and beside them their root pages, stand where the new file has them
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

// Reads the bytes where they are.
SQLite::Database Open(base::Bytes& file) {
  SQLite::Database database(":memory:", SQLite::OPEN_READWRITE);
  const auto size = static_cast<sqlite3_int64>(file.size());
  database.check(sqlite3_deserialize(database.getHandle(), "main", file.data(), size, size,
                                     SQLITE_DESERIALIZE_READONLY));
  return database;
}

// One by one: a check of the whole file would call its free pages damage, for the new page doesn't list them.
bool HasSoundTables(base::Bytes& file, SQLite::Database& newDatabase) {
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

// Of all tables; none when the game can't read them.
std::optional<int> CountColumns(base::Bytes& file, const DbSchema& schema) {
  SQLite::Database database = Open(file);
  if (!HasEveryColumn(database, schema)) return std::nullopt;
  return database.execAndGet("SELECT TOTAL(ncol) FROM pragma_table_list").getInt();
}

void UndoFlippedBit(base::Bytes& file, Page page, const DbSchema& schema) {
  for (std::uint8_t& byte : page) {
    const std::uint8_t damaged = byte;
    // A comma in place of a blank can be read as well, but makes one column more.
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
    const bool isNew = known.same > known.other && known.other <= 1;  // the one may be what was damaged
    const bool isLost = known.same + known.other == 0;
    if (!isNew && !isLost) continue;
    std::ranges::swap_ranges(page, newPage);
    if (isNew || HasSoundTables(file, newDatabase)) return;
    std::ranges::swap_ranges(page, newPage);
  }
  ForgetUse(page);
  const bool hasLostMoreThanABit = known.missing > 1;
  if (!hasLostMoreThanABit && !CountColumns(file, schema)) UndoFlippedBit(file, page, schema);
}

}  // namespace core
