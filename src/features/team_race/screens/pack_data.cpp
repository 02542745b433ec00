/*
 * Turns the contents of a team race's two packs into PackContents. Each reader first reads a small
 * record that holds the paths of the other parts, then loads those parts and stops at the first
 * one that is missing. Parts that were read before a failure stay in PackContents, so the contents
 * are complete only if the returned string is empty. Views later choose pictures from the loaded
 * lists with ShowPictureAt.
 */
#include "features/team_race/screens/pack_data.h"

#include "engine/draw/image.h"
#include "features/events/content/pack_reading.h"
#include "features/events/screens/popup_contents.h"
#include "features/team_race/screens/race_banner.h"
#include "features/team_race/screens/race_widget.h"

namespace team_race {

using events::DescribeMissingPart;
using events::ReadPackLayout;
using events::ReadPackRecord;

namespace {
struct TeamRaceEventBannerData : events::BannerPaths {
  static constexpr std::string_view RecordName = "TeamRaceEventBannerData";
  std::string BannerLooksPath;

  void Describe(engine::Fields& fields) {
    // Without this call, the paths of the base class would not be described, because this function
    // replaces the base version.
    BannerPaths::Describe(fields);
    fields("looks", BannerLooksPath);
  }
};

// Holds the paths from which ReadResources loads the other parts. Some keys differ from the member
// names, such as "screenLooks" for ScreenSettingsPath, so members can be renamed freely, but the
// keys have to match the packs.
struct TeamRaceEventBundleData {
  static constexpr std::string_view RecordName = "TeamRaceEventBundleData";
  std::string ScreenSettingsPath, TutorialsPath, FinishContentLosePath, RewardsPath, WinScreenWidgetPath,
      WinScreenWidgetSettingsPath;

  void Describe(engine::Fields& fields) {
    fields("screenLooks", ScreenSettingsPath);
    fields("tutorials", TutorialsPath);
    fields("finishContentLose", FinishContentLosePath);
    fields("rewards", RewardsPath);
    fields("widget", WinScreenWidgetPath);
    fields("widgetLooks", WinScreenWidgetSettingsPath);
  }
};
}  // namespace

void TeamRaceLooks::Describe(engine::Fields& fields) {
  fields("rocket", Rockets);
  fields("window", RocketsWindow);
  fields("place", PlacementTeamLeaderboard);
  fields("listMedal", PlacementPersonalLeaderboard);
}

// An empty list leaves the image as it is. With three pictures, index 1 chooses the second one,
// while -1 and 3 both choose the first.
void ShowPictureAt(engine::Image& image, const std::vector<std::string>& pictures, int index) {
  if (pictures.empty()) return;
  const bool isIndexValid = index >= 0 && index < std::ssize(pictures);
  image.SetPicture(isIndexValid ? pictures[static_cast<std::size_t>(index)] : pictures.front());
}

void TeamRaceRewardPages::Describe(engine::Fields& fields) {
  fields("team", AwardPageTeam);
  fields("personal", AwardPagePersonal);
}

std::string PackContents::ReadBanner(ui::Pack& pack) {
  TeamRaceEventBannerData data;
  // This has to come first because it fills in `data`, whose BannerLooksPath the next read needs.
  if (const auto error = events::ReadBannerPack<TeamRaceEventBanner>(pack, data, Banner); !error.empty())
    return std::string(error);
  if (!ReadPackRecord(pack, data.BannerLooksPath, BannerLooks)) return "Has no BannerScriptable";
  return {};
}

std::string PackContents::ReadResources(ui::Pack& pack) {
  TeamRaceEventBundleData data;
  if (!ReadPackRecord(pack, TeamRaceEventBundleData::RecordName, data)) return "Has no BundleData";
  // The windows and colours are only checked for being present. Nothing from them is stored in
  // PackContents.
  if (!pack.Windows()) return "Has no SceneSettings";
  if (!pack.Colours()) return "Has no Themes";
  if (!ReadPackLayout<events::CommonFinishPopupContent>(pack, data.FinishContentLosePath, FinishContentLose))
    return DescribeMissingPart("FinishContentLose", data.FinishContentLosePath);
  if (!ReadPackLayout<TeamRaceWinScreenWidget>(pack, data.WinScreenWidgetPath, Widget))
    return DescribeMissingPart("WinScreenWidget", data.WinScreenWidgetPath);
  if (!ReadPackRecord(pack, data.ScreenSettingsPath, ScreenLooks)) return "Has no ScreenSettingsPath";
  if (!ReadPackRecord(pack, data.WinScreenWidgetSettingsPath, WidgetLooks))
    return "Has no WinScreenWidgetSettingsPath";
  if (!ReadPackRecord(pack, data.TutorialsPath, Tutorials)) return "Has no Tutorials";
  if (!ReadPackRecord(pack, data.RewardsPath, Rewards))
    return DescribeMissingPart("Rewards", data.RewardsPath);
  return {};
}

}  // namespace team_race
