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

// Resets header fields that may be wrong, and aren't needed to read the file in memory: the page count and
// the list of free pages. Also turns off the write-ahead log, which doesn't work in memory.
void ResetUnneededHeaderFields(Page page) {
  constexpr std::size_t WriteVersion = 18, ReadVersion = 19, PageCount = 28, AfterFreePages = 40;
  page[WriteVersion] = page[ReadVersion] = 1;
  std::ranges::fill(page.subspan(PageCount, AfterFreePages - PageCount), std::uint8_t{0});
}

// Returns a copy of the new database's first page that can replace the first page of a damaged file.
base::Bytes MakeReplacementPage(SQLite::Database& newDatabase) {
  sqlite3_int64 size = 0;
  const std::unique_ptr<unsigned char, void (*)(void*)> content(
      sqlite3_serialize(newDatabase.getHandle(), "main", &size, 0), sqlite3_free);
  if (!content) throw std::bad_alloc();
  const int pageSize = newDatabase.execAndGet("PRAGMA page_size").getInt();
  base::Bytes firstPage(content.get(), content.get() + pageSize);
  ResetUnneededHeaderFields(firstPage);
  return firstPage;
}

// Describes how well a damaged page matches a possible replacement, the first page of a new database. Each of
// the new database's tables is counted in one of these fields.
struct PageSimilarity {
  int identicalTables = 0;  // also at the same position in the page
  int differentTables = 0;
  int missingTables = 0;

  bool IsTableListLost() const { return identicalTables + differentTables == 0; }
  // Whether the tables that both pages list have the same entries, except for one at most.
  bool HasSameTables() const {
    constexpr int MaxDamagedTables = 1;
    return identicalTables > differentTables && differentTables <= MaxDamagedTables;
  }
};

PageSimilarity CompareTableLists(Page damagedPage, Page replacementPage, SQLite::Database& newDatabase) {
  // A page stores the entry of a table as its type, its name (twice) and the number of its root page.
  SQLite::Statement tables(
      newDatabase, "SELECT type || name || tbl_name, char(rootpage) FROM sqlite_master WHERE type = 'table'");
  const std::string_view damagedText = base::AsText(damagedPage);
  const std::string_view replacementText = base::AsText(replacementPage);
  PageSimilarity similarity;
  while (tables.executeStep()) {
    const std::string names = tables.getColumn(0).getString();
    const std::string rootPage = tables.getColumn(1).getString();
    const std::string entry = names + rootPage;
    const std::size_t position = damagedText.find(names);
    if (position == std::string_view::npos) {
      ++similarity.missingTables;
      continue;
    }
    const bool hasSameRootPage = damagedText.substr(position).starts_with(entry);
    const bool isAtSamePosition = position == replacementText.find(entry);
    if (hasSameRootPage && isAtSamePosition)
      ++similarity.identicalTables;
    else
      ++similarity.differentTables;
  }
  return similarity;
}

// Opens the content of a database file in memory, without copying it.
SQLite::Database OpenInMemory(base::Bytes& file) {
  SQLite::Database database(":memory:", SQLite::OPEN_READWRITE);
  const auto size = static_cast<sqlite3_int64>(file.size());
  database.check(sqlite3_deserialize(database.getHandle(), "main", file.data(), size, size,
                                     SQLITE_DESERIALIZE_READONLY));
  return database;
}

// Checks the tables one by one. A check of the whole file would fail, because ResetUnneededHeaderFields() has
// cleared the list of free pages.
bool HasIntactTables(base::Bytes& file, SQLite::Database& newDatabase) {
  SQLite::Statement expectedTables(newDatabase, "SELECT name FROM sqlite_master WHERE type = 'table'");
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
std::optional<int> CountColumnsIfComplete(base::Bytes& file, const DbSchema& schema) {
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

// Flips one bit of `byte`, which is a part of `file`, if this makes the file readable. Otherwise, changes
// nothing and returns false.
bool TryRepairByte(std::uint8_t& byte, base::Bytes& file, const DbSchema& schema) {
  const std::uint8_t damagedByte = byte;
  // The file may be readable with several values of this byte. In the SQL definition of a table, for example,
  // a comma instead of a space could add a column. So choose the value with the fewest columns.
  ByteCandidate fewestColumns{std::numeric_limits<int>::max(), damagedByte};
  for (int bit = 0; bit < 8; ++bit) {
    byte = static_cast<std::uint8_t>(damagedByte ^ 1 << bit);
    if (const auto columnCount = CountColumnsIfComplete(file, schema))
      fewestColumns = std::min(fewestColumns, ByteCandidate{*columnCount, byte});
  }
  byte = fewestColumns.byte;
  return byte != damagedByte;
}

// Searches the first page of `file` for a single bit that must be flipped to make the file readable.
void RepairFlippedBit(base::Bytes& file, std::size_t pageSize, const DbSchema& schema) {
  for (std::uint8_t& byte : Page(file).first(pageSize))
    if (TryRepairByte(byte, file, schema)) return;
}

// Ignores the file header, which mostly contains counters. Also ignores bytes that are 0 in the damaged page,
// because their original values may be lost.
int CountDifferentBytes(Page damagedPage, Page replacementPage) {
  constexpr std::size_t FileHeaderSize = 100;
  int count = 0;
  for (std::size_t i = FileHeaderSize; i < damagedPage.size(); ++i)
    if (damagedPage[i] != 0 && damagedPage[i] != replacementPage[i]) ++count;
  return count;
}

// Replaces `firstPage`, which is a part of `file`, and keeps the new page if all tables can then be read.
// Otherwise, changes nothing and returns false.
bool TryReplaceFirstPage(base::Bytes& file, Page firstPage, Page replacementPage,
                         SQLite::Database& newDatabase) {
  const auto exchangePages = [&] { std::ranges::swap_ranges(firstPage, replacementPage); };
  exchangePages();
  const bool isFileReadable = HasIntactTables(file, newDatabase);
  if (!isFileReadable) exchangePages();
  return isFileReadable;
}

// Repairs the first page if it can't be replaced. All versions of the game have the tables of the oldest
// version. `missingTables` is the number of these tables that the damaged page doesn't list.
void RepairFirstPageInPlace(base::Bytes& file, Page firstPage, int missingTables, const DbSchema& schema) {
  ResetUnneededHeaderFields(firstPage);
  const bool hasSeveralErrors = missingTables > 1;
  if (hasSeveralErrors) return;
  const bool isReadable = CountColumnsIfComplete(file, schema).has_value();
  if (!isReadable) RepairFlippedBit(file, firstPage.size(), schema);
}

// A page that may replace the first page of the damaged file. It was copied from `newDatabase`.
struct Replacement {
  SQLite::Database newDatabase;
  base::Bytes page;
  PageSimilarity similarity;
  int differences;
};

// Returns the first pages of new databases, one for each version of the schema, the latest version first.
// Returns an empty list if the file is shorter than a page.
std::vector<Replacement> MakeReplacements(base::Bytes& file, const DbSchema& schema) {
  constexpr std::int64_t OldestVersion = 0;
  std::vector<Replacement> replacements;
  for (std::int64_t version = schema.version; version >= OldestVersion; --version) {
    SQLite::Database newDatabase = CreateEmptyDatabase(schema, version);
    base::Bytes page = MakeReplacementPage(newDatabase);
    if (file.size() < page.size()) return {};
    const Page damagedPage = Page(file).first(page.size());
    const PageSimilarity similarity = CompareTableLists(damagedPage, page, newDatabase);
    const int differences = similarity.HasSameTables()
                                ? similarity.missingTables + CountDifferentBytes(damagedPage, page)
                                : std::numeric_limits<int>::max();
    replacements.push_back({std::move(newDatabase), std::move(page), similarity, differences});
  }
  return replacements;
}
}  // namespace

void RepairFirstPage(base::Bytes& file, const DbSchema& schema) {
  std::vector<Replacement> replacements = MakeReplacements(file, schema);
  if (replacements.empty()) return;
  const Page firstPage = Page(file).first(replacements[0].page.size());
  // Several replacements can match, because some versions of the schema only added tables. Choose the most
  // similar one. With the page of a later version than the file's, the added tables would refer to pages that
  // belong to other tables.
  const Replacement& mostSimilar = *std::ranges::min_element(replacements, {}, &Replacement::differences);
  if (mostSimilar.similarity.HasSameTables()) {
    std::ranges::copy(mostSimilar.page, firstPage.begin());
    return;
  }
  for (Replacement& replacement : replacements)
    if (replacement.similarity.IsTableListLost() &&
        TryReplaceFirstPage(file, firstPage, replacement.page, replacement.newDatabase))
      return;
  const Replacement& oldestVersion = replacements.back();
  RepairFirstPageInPlace(file, firstPage, oldestVersion.similarity.missingTables, schema);
}

}  // namespace core
