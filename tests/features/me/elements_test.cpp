#include "features/me/rules/me_elements_provider.h"

#include <gmock/gmock.h>

namespace me {
namespace {

using enum MeWindowElementType;

MeElement MakeElement(MeWindowElementType type, std::string_view name, int group) {
  return {.Type = type, .StatisticsAction = name, .GroupId = group, .IsBig = group == 0};
}

// Lists the rows of the Me tab: a spacer as its height, a line as "-", an entry as its name.
std::string ListRows(std::vector<MeElement> elements, const std::vector<MeWindowElementType>& order,
                     bool isTablet) {
  MeSettings settings;
  for (const auto type : order) settings.Resources.emplace_back(type, MeTabResources{});
  MeElementsProvider provider;
  provider.CreateElements(settings, std::move(elements), isTablet);
  std::string list;
  for (const auto& row : provider.SettingsList()) {
    if (!list.empty()) list += ' ';
    if (row->Type == EmptySpace) list += std::to_string(static_cast<int>(row->Height));
    list += row->Type == Divider ? "-" : row->Name;
  }
  return list;
}

TEST(MeElements, CardsAreSeparatedBySpacesAndTheirRowsByLines) {
  const std::vector elements{MakeElement(Awards, "a", 0), MakeElement(Statistics, "s", 0),
                             MakeElement(Settings, "o", 1), MakeElement(Rules, "r", 1),
                             MakeElement(Help, "h", 2)};
  const std::vector order{Awards, Statistics, Settings, Rules, Help};
  EXPECT_EQ(ListRows(elements, order, false), "32 me_a 8 me_s 24 me_o - me_r 24 me_h 24");
  EXPECT_EQ(ListRows(elements, order, true), "24 me_a 8 me_s 24 me_o - me_r 24 me_h 24");
}

TEST(MeElements, RowsAreSortedByRank) {
  const std::vector elements{MakeElement(Settings, "o", 1), MakeElement(Help, "h", 2),
                             MakeElement(Rules, "r", 1), MakeElement(Debug, "d", 3)};
  EXPECT_EQ(ListRows(elements, {Debug, Settings, Rules, Help}, false), "32 me_o - me_r 24 me_h 24 me_d 24");
}

}  // namespace
}  // namespace me
