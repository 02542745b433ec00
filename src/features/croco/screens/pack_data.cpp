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
}  // namespace

void CrocoQuestEventScreenPackSettings::Describe(engine::Fields& fields) {
  fields("pausePicture", PausePopupContent);
  fields("scroll", Scroll);
}

std::string PackContents::ReadBanner(ui::Pack& pack) {
  CrocoQuestEventBannerData data;
  return std::string(events::ReadBannerPack<CrocoQuestEventBanner>(pack, data, Banner));
}

std::string PackContents::ReadResources(ui::Pack& pack) {
  using events::ReadPackLayout;
  using events::ReadPackRecord;
  CrocoQuestEventBundleData data;
  if (!ReadPackRecord(pack, CrocoQuestEventBundleData::RecordName, data)) return "Has no BundleData";
  if (!pack.Windows()) return "Has no SceneSettings";
  if (!pack.Colours()) return "Has no Themes";
  if (!pack.Has("config/sounds")) return "Has no Sounds";
  if (!ReadPackRecord(pack, data.TutorialsPath, Tutorials))
    return events::DescribeMissingPart("Tutorials", data.TutorialsPath);
  if (!ReadPackRecord(pack, data.RewardsPath, Rewards))
    return events::DescribeMissingPart("Rewards", data.RewardsPath);
  if (!ReadPackRecord(pack, data.ScreenSettingsPath, Screen) || !Screen.Scroll.IsValid())
    return events::DescribeMissingPart("ScreenSettings", data.ScreenSettingsPath);
  if (!ReadPackLayout<CrocoQuestWinScreenWidget>(pack, data.WinScreenWidgetPath, Widget))
    return events::DescribeMissingPart("WinScreenWidget", data.WinScreenWidgetPath);
  if (!ReadPackLayout<events::CommonFinishPopupContent>(pack, data.FinishContentLosePath, FinishContentLose))
    return events::DescribeMissingPart("FinishContentLose", data.FinishContentLosePath);
  UseCustomActionSheet = data.UseCustomActionSheet;
  return {};
}

}  // namespace croco
