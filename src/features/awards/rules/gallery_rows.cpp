/*
 * Turns a list of cups or medals into the rows of a gallery tab. The awards are first grouped in a
 * map whose years descend. CreateRows then walks through this map and puts headings, spaces and
 * blocks of at most countInRow awards into one flat list. Cups take their year from the catalogue,
 * medals from the time at which they were received.
 */
#include "features/awards/rules/gallery_rows.h"

#include "base/collections.h"
#include "base/number_text.h"

namespace awards {

namespace {
struct RowSpaces {
  int betweenYears;
  int betweenRows;
  int atEnd;
  int atStart = 16;
  int afterYear = 16;
};

int ParseNumberParam(const AwardsCatalogAwardMetaModel* meta, const char* key) {
  return meta ? base::ParseNumber<int>(base::GetSafely(meta->UiParams, key)).value_or(-1) : -1;
}

// With 3 in a row, a year with 5 cups gives space 16, the heading, space 16, 3 cups, space 30, 2
// cups, and finally the space at the end. Without any years, only that last space is returned.
template <class Model>
std::vector<GalleryRow> CreateYearRows(const AwardsByYears<Model>& years, int countInRow, RowSpaces spaces) {
  std::vector<GalleryRow> rows;
  for (const auto& [year, awards] : years) {
    rows.emplace_back(SpaceRow{rows.empty() ? spaces.atStart : spaces.betweenYears});
    rows.emplace_back(YearRow{year});
    int space = spaces.afterYear;
    for (const auto awardsInRow : base::SplitList(awards, static_cast<std::size_t>(countInRow))) {
      rows.emplace_back(SpaceRow{space});
      rows.emplace_back(std::vector(awardsInRow.begin(), awardsInRow.end()));
      space = spaces.betweenRows;
    }
  }
  rows.emplace_back(SpaceRow{spaces.atEnd});
  return rows;
}
}  // namespace

int GetMonthParam(const AwardsCatalogAwardMetaModel* meta) {
  return ParseNumberParam(meta, DcMonth);
}

int GetYearParam(const AwardsCatalogAwardMetaModel* meta) {
  return ParseNumberParam(meta, DcYear);
}

AwardsByYears<AwardChallengeModel> GetCupsByYears(const std::vector<AwardChallengeModel>& cups,
                                                  const MetaFinder& findMeta) {
  std::map<std::pair<int, int>, AwardChallengeModel, std::greater<>> cupsByMonth;
  for (const AwardChallengeModel& cup : cups) {
    const int year = GetYearParam(findMeta(cup.AwardId));
    const int month = GetMonthParam(findMeta(cup.AwardId));
    // Both numbers are −1 if the cup isn't in the catalogue, so this check drops such cups too.
    const bool isValidMonth = year >= 1 && year <= 9999 && month >= 1 && month <= 12;
    if (!isValidMonth) continue;
    const auto cupOfMonth = cupsByMonth.try_emplace({year, month}, cup).first;
    AwardChallengeModel& bestCup = cupOfMonth->second;
    if (cup.IsAccepted() || cup.CurrentValue > bestCup.CurrentValue) bestCup = cup;
  }
  AwardsByYears<AwardChallengeModel> years;
  // The keys descend by year and month, so each year starts with its latest month.
  for (const auto& [yearAndMonth, cup] : cupsByMonth) years[yearAndMonth.first].push_back(cup);
  return years;
}

AwardsByYears<AwardEventModel> GetCollectedEventAwardsByYears(const std::vector<AwardEventModel>& medals) {
  AwardsByYears<AwardEventModel> years;
  for (const AwardEventModel& medal : medals)
    if (medal.IsAccepted()) years[ToDateTimeFromUnix(medal.ReceivedTimestamp).Year()].push_back(medal);
  // The newest medal comes first. Medals with equal times keep their order from the list.
  for (auto& [year, medalsOfYear] : years)
    std::ranges::stable_sort(medalsOfYear, std::greater(), &AwardEventModel::ReceivedTimestamp);
  return years;
}

std::vector<GalleryRow> CreateRows(const AwardsByYears<AwardChallengeModel>& cups, int countInRow,
                                   bool isInnerMode) {
  return CreateYearRows(cups, countInRow,
                        {.betweenYears = 16, .betweenRows = 30, .atEnd = isInnerMode ? 8 : 24});
}

std::vector<GalleryRow> CreateRows(const AwardsByYears<AwardEventModel>& medals, int countInRow) {
  return CreateYearRows(medals, countInRow, {.betweenYears = 24, .betweenRows = 24, .atEnd = 24});
}

}  // namespace awards
