#include "features/croco/screens/pack_data.h"

#include "base/text.h"
#include "features/croco/screens/quest_banner.h"
#include "features/croco/screens/quest_widget.h"
#include "features/events/content/pack_reading.h"
#include "features/events/screens/popup_contents.h"

namespace croco {

namespace {
struct CrocoQuestEventBannerData : events::BannerPaths {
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

std::string DescribeMissingPart(std::string_view partName, const std::string& path) {
  return base::Format("Has no {0}{1}", partName, path.empty() ? "Path" : "");
}
}  // namespace

void CrocoQuestEventScreenPackSettings::Describe(engine::Fields& fields) {
  fields("pausePicture", PausePopupContent);
  fields("scroll", Scroll);
}

std::string PackContents::ReadBannerAndFindError(ui::Pack& pack) {
  CrocoQuestEventBannerData data;
  return std::string(events::ReadBannerPack<CrocoQuestEventBanner>(pack, data, Banner));
}

std::string PackContents::ReadResourcesAndFindError(ui::Pack& pack) {
  using events::ReadPackLayout;
  using events::ReadPackRecord;
  CrocoQuestEventBundleData data;
  if (!ReadPackRecord(pack, CrocoQuestEventBundleData::RecordName, data)) return "Has no BundleData";
  if (!pack.Windows()) return "Has no SceneSettings";
  if (!pack.Colours()) return "Has no Themes";
  if (!pack.Has("config/sounds")) return "Has no Sounds";
  if (!ReadPackRecord(pack, data.TutorialsPath, Tutorials))
    return DescribeMissingPart("Tutorials", data.TutorialsPath);
  if (!ReadPackRecord(pack, data.RewardsPath, Rewards))
    return DescribeMissingPart("Rewards", data.RewardsPath);
  if (!ReadPackRecord(pack, data.ScreenSettingsPath, Screen) || !Screen.Scroll.IsValid())
    return DescribeMissingPart("ScreenSettings", data.ScreenSettingsPath);
  if (!ReadPackLayout<CrocoQuestWinScreenWidget>(pack, data.WinScreenWidgetPath, Widget))
    return DescribeMissingPart("WinScreenWidget", data.WinScreenWidgetPath);
  if (!ReadPackLayout<events::CommonFinishPopupContent>(pack, data.FinishContentLosePath, FinishContentLose))
    return DescribeMissingPart("FinishContentLose", data.FinishContentLosePath);
  UseCustomActionSheet = data.UseCustomActionSheet;
  return {};
}

}  // namespace croco
