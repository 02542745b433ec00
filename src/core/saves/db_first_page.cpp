// The first page of a database file is nearly the same for all players, so a damaged one can be replaced with
// that of a new database. RepairFirstPage() does this if the page contains the expected table names, or if
// all tables can be read afterwards.
//
// In files from older versions of the game, this page contains different SQL text. RepairFirstPage() then
// flips one bit at a time until the file is readable, which takes a second or two.
#include "core/saves/db_first_page.h"

#include <SQLiteCpp/SQLiteCpp.h>
#include <sqlite3.h>

#include <algorithm>
#include <compare>
#include <limits>
#include <memory>

namespace core {

namespace {
using Page = std::span<std::uint8_t>;

// Resets header fields that aren't needed to read the file in memory: the page count and the list of free
// pages. Also turns off the write-ahead log, which doesn't work in memory.
void ResetUnneededHeaderFields(Page page) {
  constexpr std::size_t WriteVersion = 18, ReadVersion = 19, PageCount = 28, AfterFreePages = 40;
  page[WriteVersion] = page[ReadVersion] = 1;
  std::ranges::fill(page.subspan(PageCount, AfterFreePages - PageCount), std::uint8_t{0});
}

base::Bytes MakeReplacementPage(SQLite::Database& referenceDatabase) {
  sqlite3_int64 size = 0;
  const std::unique_ptr<unsigned char, void (*)(void*)> content(
      sqlite3_serialize(referenceDatabase.getHandle(), "main", &size, 0), sqlite3_free);
  if (!content) throw std::bad_alloc();
  const int pageSize = referenceDatabase.execAndGet("PRAGMA page_size").getInt();
  base::Bytes firstPage(content.get(), content.get() + pageSize);
  ResetUnneededHeaderFields(firstPage);
  return firstPage;
}

// Counts the tables of a new database by where the damaged page lists them: at the same position as the new
// page, at another position, or not at all.
struct TableMatches {
  int samePosition = 0;
  int otherPosition = 0;
  int missing = 0;
};

TableMatches CompareTableLists(Page damagedPage, Page replacementPage, SQLite::Database& referenceDatabase) {
  // In the page, the names in an entry are followed by the number of the table's root page.
  SQLite::Statement expectedTables(
      referenceDatabase,
      "SELECT type || name || tbl_name, char(rootpage) FROM sqlite_master WHERE type = 'table'");
  const std::string_view damagedText = base::AsText(damagedPage);
  TableMatches matches;
  while (expectedTables.executeStep()) {
    const std::string names = expectedTables.getColumn(0).getString();
    const std::string entry = names + expectedTables.getColumn(1).getString();
    const std::size_t position = damagedText.find(names);
    const std::size_t expectedPosition = base::AsText(replacementPage).find(entry);
    if (position == std::string_view::npos)
      ++matches.missing;
    else if (position == expectedPosition && damagedText.substr(position).starts_with(entry))
      ++matches.samePosition;
    else
      ++matches.otherPosition;
  }
  return matches;
}

// Opens the content of a database file in memory, without copying it.
SQLite::Database OpenInMemory(base::Bytes& file) {
  SQLite::Database database(":memory:", SQLite::OPEN_READWRITE);
  const auto size = static_cast<sqlite3_int64>(file.size());
  database.check(sqlite3_deserialize(database.getHandle(), "main", file.data(), size, size,
                                     SQLITE_DESERIALIZE_READONLY));
  return database;
}

// Checks the tables one by one. A check of the whole file would complain about free pages, which the new
// first page doesn't list.
bool HasIntactTables(base::Bytes& file, SQLite::Database& referenceDatabase) {
  SQLite::Statement expectedTables(referenceDatabase, "SELECT name FROM sqlite_master WHERE type = 'table'");
  try {
    SQLite::Database database = OpenInMemory(file);
    while (expectedTables.executeStep()) {
      const std::string table = expectedTables.getColumn(0).getString();
      const std::string checkResult = database.execAndGet("PRAGMA quick_check(" + table + ")").getString();
      if (checkResult != "ok") return false;
    }
    return true;
  } catch (const SQLite::Exception&) {
    return false;
  }
}

// Returns the total number of columns in all tables, or std::nullopt if a table or column that the game needs
// is missing.
std::optional<int> CountColumns(base::Bytes& file, const DbSchema& schema) {
  SQLite::Database database = OpenInMemory(file);
  if (!HasAllColumns(database, schema)) return std::nullopt;
  return database.execAndGet("SELECT TOTAL(ncol) FROM pragma_table_list").getInt();
}

// A possible value of the damaged byte.
struct ByteCandidate {
  int columnCount;
  std::uint8_t byte;
  friend auto operator<=>(const ByteCandidate&, const ByteCandidate&) = default;
};

// Searches the first page of `file` for a single bit that must be flipped to make the file readable.
void RepairFlippedBit(base::Bytes& file, std::size_t pageSize, const DbSchema& schema) {
  for (std::uint8_t& byte : Page(file).first(pageSize)) {
    const std::uint8_t originalByte = byte;
    // The file may be readable with several values of this byte. In the SQL definition of a table, for
    // example, a comma instead of a space could add a column. So choose the value with the fewest columns.
    ByteCandidate fewestColumns{std::numeric_limits<int>::max(), originalByte};
    for (int bit = 0; bit < 8; ++bit) {
      byte = static_cast<std::uint8_t>(originalByte ^ 1 << bit);
      if (const auto columnCount = CountColumns(file, schema))
        fewestColumns = std::min(fewestColumns, ByteCandidate{*columnCount, byte});
    }
    byte = fewestColumns.byte;
    const bool isRepaired = byte != originalByte;
    if (isRepaired) return;
  }
}

// Replaces `firstPage`, which is a part of `file`, with the first page of a new database if both list the
// same tables. If `firstPage` lists no known table, tries the new page anyway, and keeps it if all tables can
// then be read. Otherwise, changes nothing and returns false.
bool TryReplaceFirstPage(base::Bytes& file, Page firstPage, Page replacementPage,
                         SQLite::Database& referenceDatabase, const TableMatches& matches) {
  constexpr int MaxDamagedEntries = 1;
  const bool hasSameTables =
      matches.samePosition > matches.otherPosition && matches.otherPosition <= MaxDamagedEntries;
  const bool isListDestroyed = matches.samePosition + matches.otherPosition == 0;
  if (!hasSameTables && !isListDestroyed) return false;
  const auto exchangePages = [&] { std::ranges::swap_ranges(firstPage, replacementPage); };
  exchangePages();
  const bool doesReplacementFit = hasSameTables || HasIntactTables(file, referenceDatabase);
  if (!doesReplacementFit) exchangePages();
  return doesReplacementFit;
}
}  // namespace

void RepairFirstPage(base::Bytes& file, const DbSchema& schema) {
  Page firstPage;
  TableMatches matches;
  for (std::int64_t version = schema.version; version >= 0; --version) {
    SQLite::Database referenceDatabase = CreateEmptyDatabase(schema, version);
    base::Bytes replacementPage = MakeReplacementPage(referenceDatabase);
    if (file.size() < replacementPage.size()) return;
    firstPage = Page(file).first(replacementPage.size());
    matches = CompareTableLists(firstPage, replacementPage, referenceDatabase);
    if (TryReplaceFirstPage(file, firstPage, replacementPage, referenceDatabase, matches)) return;
  }
  ResetUnneededHeaderFields(firstPage);
  // `matches` now refers to the tables of the oldest version, which the files of all versions contain.
  const bool hasSeveralErrors = matches.missing > 1;
  if (hasSeveralErrors) return;
  const bool isReadable = CountColumns(file, schema).has_value();
  if (!isReadable) RepairFlippedBit(file, firstPage.size(), schema);
}

}  // namespace core
