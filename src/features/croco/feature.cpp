#include "features/croco/feature.h"

#include "core/settings/config_controller.h"
#include "features/croco/quest_controller.h"
#include "features/croco/screens/introduction.h"
#include "features/croco/screens/pause_popup.h"
#include "features/croco/screens/quest_banner.h"
#include "features/croco/screens/quest_screen.h"
#include "features/croco/screens/quest_widget.h"
#include "features/croco/screens/rewarded_content.h"
#include "features/events/host/croco_quest_cache.h"
#include "platform/services/feature_config.h"
#include "ui/windows/named_windows.h"

namespace croco {

namespace {
void RegisterSceneTypes(engine::Types& types) {
  types.Add<CrocoQuestAnimationRunner>("CrocoQuestAnimationRunner");
  types.Add<CrocoQuestRectTransformSetter>("CrocoQuestRectTransformSetter");
  types.Add<CrocoQuestEngineEventsInvoker>("CrocoQuestEngineEventsInvoker");
  types.Add<CrocoQuestEventScreenCrocodile>("CrocoQuestEventScreenCrocodile");
  types.Add<CrocoQuestEventScreenCrocodiles>("CrocoQuestEventScreenCrocodiles");
  types.Add<CrocoQuestEventScreenPlayer>("CrocoQuestEventScreenPlayer");
  types.Add<CrocoQuestEventScreenPlayers>("CrocoQuestEventScreenPlayers");
  types.Add<CrocoQuestEventScreenFinishChest>("CrocoQuestEventScreenFinishChest");
  types.Add<CrocoQuestEventScreenBackground>("CrocoQuestEventScreenBackground");
  types.Add<CrocoQuestEventScreenDecorations>("CrocoQuestEventScreenDecorations");
  types.Add<CrocoQuestEventScreenScrollContent>("CrocoQuestEventScreenScrollContent");
}
}  // namespace

void RegisterTypes(engine::Types& types) {
  RegisterSceneTypes(types);
  types.Add<CrocoQuestEventScreenVc, ui::AbstractWindowViewController>("CrocoQuestEventScreenVc");
  types.Add<CrocoQuestEventScreenFader>("CrocoQuestEventScreenFader");
  types.Add<CrocoQuestEventScreenOpenAnimator>("CrocoQuestEventScreenOpenAnimator");
  types.Add<CrocoQuestEventScreenProgressPanel>("CrocoQuestEventScreenProgressPanel");
  types.Add<CrocoQuestEventScreenDebug>("CrocoQuestEventScreenDebug");
  types.Add<CrocoQuestTimer>("CrocoQuestTimer");
  types.Add<CrocoQuestEventBanner>("CrocoQuestEventBanner");
  types.Add<CrocoQuestEventBannerState>("CrocoQuestEventBannerState");
  types.Add<CrocoQuestWinScreenWidget>("CrocoQuestWinScreenWidget");
  types.Add<CrocoQuestPausePopupVc, ui::AbstractWindowViewController>("CrocoQuestPausePopupVc");
  types.Add<CrocoQuestPopupController, ui::AbstractWindowViewController>("CrocoQuestPopupController");
  types.Add<CrocoQuestRewardedPopupContent, ui::RewardedPopupContentBase>("CrocoQuestRewardedPopupContent");
}

void Bind(core::Binding& project) {
  auto* framework = project.GetInstance<events::EventsController>();
  if (!framework || project.Get<platform::FeatureConfig>().IsAlwaysDisabled(platform::Feature::CrocoQuest))
    return;
  const bool isEnabledRemotely =
      project.Get<core::IConfigController>().GetConfigValue("events_croco_quest_enable", 1) == 1;
  if (!isEnabledRemotely) return;
  auto& quests = framework->Add(std::make_unique<CrocoQuestController>(*framework));

  auto& cache = project.Get<events::CrocoQuestCacheController>();
  const auto createIntroduction = [framework, &cache](const menu::MainScreenPopups::Menu& menu) {
    return std::make_unique<CrocoQuestMainScreenPopup>(menu.Windows, framework->PublicApi(), cache);
  };
  project.Get<menu::MainScreenPopups>().Add(createIntroduction);
  const auto openDebugScreen = [&quests](ui::WindowsManager&) {
    for (const auto& quest : quests.Events())
      if (quest->Ui().OpenEventScreenForDebug()) return;
  };
  project.Get<ui::NamedWindows>().Add("croco_debug", openDebugScreen);
}

}  // namespace croco
