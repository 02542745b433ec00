#include "features/me/rules/me_elements_provider.h"

#include <gmock/gmock.h>

namespace me {
namespace {

using enum MeWindowElementType;

constexpr int NoGroup = 0;  // for big rows

MeElement MakeElement(MeWindowElementType type, std::string_view name, int group) {
  return {.Type = type, .StatisticsAction = name, .GroupId = group, .IsBig = group == NoGroup};
}

enum class Device { Phone, Tablet };

// Lists the rows of the "Me" tab, for example "32 me_settings - me_rules 24". Numbers are the heights
// of empty spaces, and "-" is a dividing line.
std::string ListRows(std::vector<MeElement> elements, const std::vector<MeWindowElementType>& order,
                     Device device) {
  MeSettings settings;
  for (const auto type : order) settings.Resources.emplace_back(type, MeTabResources{});
  MeElementsProvider provider(settings);
  provider.CreateElements(std::move(elements), device == Device::Tablet);
  std::string list;
  for (const auto& row : provider.SettingsList()) {
    if (!list.empty()) list += ' ';
    if (row->Type == EmptySpace) list += std::to_string(static_cast<int>(row->Height));
    list += row->Type == Divider ? "-" : row->Name;
  }
  return list;
}

TEST(MeElements, BigRowsAndGroupsAreSeparatedBySpacesAndOtherRowsByLines) {
  const std::vector elements{
      MakeElement(Awards, "awards", NoGroup), MakeElement(Statistics, "statistics", NoGroup),
      MakeElement(Settings, "settings", 1), MakeElement(Rules, "rules", 1), MakeElement(Help, "help", 2)};
  const std::vector order{Awards, Statistics, Settings, Rules, Help};
  EXPECT_EQ(ListRows(elements, order, Device::Phone),
            "32 me_awards 8 me_statistics 24 me_settings - me_rules 24 me_help 24");
  EXPECT_EQ(ListRows(elements, order, Device::Tablet),
            "24 me_awards 8 me_statistics 24 me_settings - me_rules 24 me_help 24");
}

TEST(MeElements, RowsFollowTheConfiguredOrderWithinTheirGroup) {
  const std::vector elements{MakeElement(Settings, "settings", 1), MakeElement(Help, "help", 2),
                             MakeElement(Rules, "rules", 1), MakeElement(Debug, "debug", 3)};
  const std::vector order{Debug, Settings, Rules, Help};
  EXPECT_EQ(ListRows(elements, order, Device::Phone), "32 me_settings - me_rules 24 me_help 24 me_debug 24");
}

TEST(MeElements, AReorderedGroupStillBeginsWithASpace) {
  const std::vector elements{MakeElement(Settings, "settings", 1), MakeElement(HowToPlay, "how_to_play", 1),
                             MakeElement(Rules, "rules", 1)};
  const std::vector order{Rules, HowToPlay, Settings};
  EXPECT_EQ(ListRows(elements, order, Device::Phone), "32 me_rules - me_how_to_play - me_settings 24");
}

}  // namespace
}  // namespace me
