// How a tab's awards are laid out: by years, the newest first, each year a heading and rows of a few.
#pragma once

#include <variant>

#include "features/awards/rules/collection.h"

namespace awards {

// -1 when the entry is missing, or has no such number.
int GetMonthParam(const AwardsCatalogAwardMetaModel* meta);
int GetYearParam(const AwardsCatalogAwardMetaModel* meta);

template <class Model>
using AwardsByYears = std::map<int, std::vector<Model>, std::greater<>>;

// One cup a month: of two the later one, if it is collected or further on. One without a date is left out.
AwardsByYears<AwardChallengeModel> GetCupsByYears(const std::vector<AwardChallengeModel>& cups,
                                                  const MetaOf& metaOf);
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

std::vector<GalleryRow> MakeRows(const AwardsByYears<AwardChallengeModel>& cups, int countInRow,
                                 bool isInnerMode);
std::vector<GalleryRow> MakeRows(const AwardsByYears<AwardEventModel>& medals, int countInRow);

}  // namespace awards
