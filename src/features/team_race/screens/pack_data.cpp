#include "features/team_race/screens/pack_data.h"

#include "core/device/screen_utils.h"
#include "engine/scene/fields.h"
#include "features/team_race/screens/race_banner.h"
#include "features/team_race/screens/race_widget.h"
#include "ui/packs/pack.h"

namespace team_race {

namespace {
struct TeamRaceEventBannerData {
  static constexpr std::string_view RecordName = "TeamRaceEventBannerData";
  std::string BannerPhonePath, BannerTabletPath, BannerScriptablePath;

  void Describe(engine::Fields& fields) {
    fields("phone", BannerPhonePath);
    fields("tablet", BannerTabletPath);
    fields("looks", BannerScriptablePath);
  }
  const std::string& GetBannerPath() const {
    return core::ScreenUtils::IsTablet() && !BannerTabletPath.empty() ? BannerTabletPath : BannerPhonePath;
  }
};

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

template <class T>
bool TakeRecord(const ui::Pack& pack, std::string_view path, T& record) {
  auto read = path.empty() ? std::nullopt : pack.Record<T>(path);
  if (read) record = *std::move(read);
  return read.has_value();
}

template <class T>
bool TakeLayout(const ui::Pack& pack, std::string_view path, engine::Template& layout) {
  if (!pack.HasLayout<T>(path)) return false;
  layout = pack.Layout(path);
  return true;
}
}  // namespace

void TeamRaceLooks::Describe(engine::Fields& fields) {
  fields("rocket", Rockets);
  fields("window", RocketsWindow);
  fields("place", PlacementTeamLeaderboard);
  fields("listMedal", PlacementPersonalLeaderboard);
}

void TeamRaceRewardPages::Describe(engine::Fields& fields) {
  fields("team", AwardPageTeam);
  fields("personal", AwardPagePersonal);
}

std::string_view PackContents::ReadBanner(ui::Pack& pack) {
  TeamRaceEventBannerData data;
  if (!TakeRecord(pack, data.RecordName, data)) return "Has no BannerData";
  if (data.GetBannerPath().empty()) return "Has no BannerView path";
  if (!TakeLayout<TeamRaceEventBanner>(pack, data.GetBannerPath(), Banner)) return "Has no BannerView";
  if (!pack.Texts()) return "Has no Localization";
  if (!pack.Colours()) return "Has no Themes";
  if (!TakeRecord(pack, data.BannerScriptablePath, BannerLooks)) return "Has no BannerScriptable";
  return {};
}

std::string_view PackContents::ReadResources(ui::Pack& pack) {
  TeamRaceEventBundleData data;
  if (!TakeRecord(pack, data.RecordName, data)) return "Has no BundleData";
  if (!pack.Windows()) return "Has no SceneSettings";
  if (!pack.Colours()) return "Has no Themes";
  if (data.FinishContentLosePath.empty()) return "Has no FinishContentLosePath";
  if (!TakeLayout<events::CommonFinishPopupContent>(pack, data.FinishContentLosePath, FinishContentLose))
    return "Has no FinishContentLose";
  if (data.WinScreenWidgetPath.empty()) return "Has no WinScreenWidgetPath";
  if (!TakeLayout<TeamRaceWinScreenWidget>(pack, data.WinScreenWidgetPath, Widget))
    return "Has no WinScreenWidget";
  if (!TakeRecord(pack, data.ScreenSettingsPath, ScreenLooks)) return "Has no ScreenSettingsPath";
  if (!TakeRecord(pack, data.WinScreenWidgetSettingsPath, WidgetLooks))
    return "Has no WinScreenWidgetSettingsPath";
  if (!TakeRecord(pack, data.TutorialsPath, Tutorials)) return "Has no Tutorials";
  if (data.RewardsPath.empty()) return "Has no RewardsPath";
  if (!TakeRecord(pack, data.RewardsPath, Rewards)) return "Has no Rewards";
  return {};
}

}  // namespace team_race
