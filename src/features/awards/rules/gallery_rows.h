// Arranges the awards of a tab in rows. Each year has a heading, followed by its awards, the newest year
// first.
#pragma once

#include <variant>

#include "features/awards/rules/collection.h"

namespace awards {

// These functions return −1 if `meta` is null or doesn't contain a valid number.
int GetMonthParam(const AwardsCatalogAwardMetaModel* meta);
int GetYearParam(const AwardsCatalogAwardMetaModel* meta);

template <class Model>
using AwardsByYears = std::map<int, std::vector<Model>, std::greater<>>;

// Groups the cups by year, and keeps only the best cup of each month. Cups without a valid year and month are
// left out.
AwardsByYears<AwardChallengeModel> GetCupsByYears(const std::vector<AwardChallengeModel>& cups,
                                                  const MetaFinder& findMeta);
AwardsByYears<AwardEventModel> GetCollectedEventAwardsByYears(const std::vector<AwardEventModel>& medals);

struct YearRow {
  int Year = 0;
  bool operator==(const YearRow&) const = default;
};
struct SpaceRow {
  int Height = 0;
  bool operator==(const SpaceRow&) const = default;
};
using ChallengeRowData = std::vector<AwardChallengeModel>;
using EventRowData = std::vector<AwardEventModel>;
using GalleryRow = std::variant<YearRow, SpaceRow, ChallengeRowData, EventRowData>;

std::vector<GalleryRow> CreateRows(const AwardsByYears<AwardChallengeModel>& cups, int countInRow,
                                   bool isInnerMode);
std::vector<GalleryRow> CreateRows(const AwardsByYears<AwardEventModel>& medals, int countInRow);

}  // namespace awards
