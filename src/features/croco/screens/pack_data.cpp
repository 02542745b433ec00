#include "features/croco/screens/pack_data.h"

#include "base/text.h"
#include "features/croco/screens/quest_banner.h"
#include "features/croco/screens/quest_widget.h"
#include "features/events/contests/pack_reading.h"

namespace croco {

namespace {
struct CrocoQuestEventBannerData : events::ContestBannerData {
  static constexpr std::string_view RecordName = "CrocoQuestEventBannerData";
};

struct CrocoQuestEventBundleData {
  static constexpr std::string_view RecordName = "CrocoQuestEventBundleData";
  std::string TutorialsPath, RewardsPath, ScreenSettingsPath, WinScreenWidgetPath, FinishContentLosePath;
  bool UseCustomActionSheet = false;

  void Describe(engine::Fields& fields) {
    fields("tutorials", TutorialsPath);
    fields("rewards", RewardsPath);
    fields("screenSettings", ScreenSettingsPath);
    fields("widget", WinScreenWidgetPath);
    fields("finishContentLose", FinishContentLosePath);
    fields("customActionSheet", UseCustomActionSheet);
  }
};

std::string MissingPartError(std::string_view what, const std::string& path) {
  return base::Format("Has no {0}{1}", what, path.empty() ? "Path" : "");
}
}  // namespace

void CrocoQuestEventScreenPackSettings::Describe(engine::Fields& fields) {
  fields("pausePicture", PausePopupContent);
  fields("scroll", Scroll);
}

std::string PackContents::ReadBanner(ui::Pack& pack) {
  CrocoQuestEventBannerData data;
  return std::string(events::TakeBanner<CrocoQuestEventBanner>(pack, data, Banner));
}

std::string PackContents::ReadResources(ui::Pack& pack) {
  using events::TakeLayout;
  using events::TakeRecord;
  CrocoQuestEventBundleData data;
  if (!TakeRecord(pack, data.RecordName, data)) return "Has no BundleData";
  if (!pack.Windows()) return "Has no SceneSettings";
  if (!pack.Colours()) return "Has no Themes";
  if (!pack.Has("config/sounds")) return "Has no Sounds";
  if (!TakeRecord(pack, data.TutorialsPath, Tutorials))
    return MissingPartError("Tutorials", data.TutorialsPath);
  if (!TakeRecord(pack, data.RewardsPath, Rewards)) return MissingPartError("Rewards", data.RewardsPath);
  if (!TakeRecord(pack, data.ScreenSettingsPath, Screen) || !Screen.Scroll.IsSound())
    return MissingPartError("ScreenSettings", data.ScreenSettingsPath);
  if (!TakeLayout<CrocoQuestWinScreenWidget>(pack, data.WinScreenWidgetPath, Widget))
    return MissingPartError("WinScreenWidget", data.WinScreenWidgetPath);
  if (!TakeLayout<events::CommonFinishPopupContent>(pack, data.FinishContentLosePath, FinishContentLose))
    return MissingPartError("FinishContentLose", data.FinishContentLosePath);
  UseCustomActionSheet = data.UseCustomActionSheet;
  return {};
}

}  // namespace croco
