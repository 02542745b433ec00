// Creates the services that show advertisements.
#include "app/binders/binders.h"

#include "core/settings/config_controller.h"
#include "core/settings/profiles.h"
#include "engine/content/assets.h"
#include "game/flow/end/are_you_sure_controller.h"
#include "game/flow/start/tutorial_provider.h"
#include "platform/ads/ad_module_screen_provider.h"
#include "platform/ads/ad_warning_controller.h"
#include "platform/ads/ads_state_changed_controller.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/ads/main_cross_promo_controller.h"
#include "platform/ads/rewarded_manager.h"
#include "platform/services/vard_app_controller.h"
#include "platform/services/vard_utils.h"
#include "ui/loading/ad_warning_window.h"
#include "ui/popups/rewarded/rewarded_popup.h"
#include "ui/sound/playback_controller.h"
#include "ui/transitions/window_transitions.h"
#include "ui/windows/windows_manager.h"

namespace app {

// Creates the ad service as soon as the player's profile exists.
void BindAdvertisements(Binding& project) {
  // The service is registered as AdsManager, although the object is an AdsSudokuManager. The
  // parameters of the function name the services that it needs, and they are passed in when it is
  // called.
  project.services.BindConstructed<platform::AdsManager>(
      [](core::UserProfileManager& profile, platform::VardAppController& controller) {
        return std::make_unique<platform::AdsSudokuManager>(profile, controller);
      });
  project.Bind<platform::AdsStateChangedController>();
}

void BindScreenTracker(Binding& project) {
  project.Bind<platform::AdModuleScreenProvider>(project.Get<platform::VardUtils>());
}

// Returns the name of the file with the settings of rewarded ads. The files only differ in the text of the
// popups, which is part of an A/B test.
static std::string_view ChooseRewardedSettings(const core::IConfigController& config,
                                               bool mustConfirmDefeat) {
  // Without a value in the configuration, the default of 1 applies and leads to "config/rewarded",
  // as does any other value except 2.
  constexpr int NewButtonTexts = 2;
  // This comes first, so the group of the A/B test has no effect for players who must confirm a
  // defeat.
  if (mustConfirmDefeat) return "config/rewarded_are_you_sure";
  return config.GetConfigValue("game_over_popup_button_text", 1) == NewButtonTexts
             ? "config/rewarded_new_wording"
             : "config/rewarded";
}

void BindRewardedAds(Binding& project) {
  // The adapter gets a function instead of the windows manager itself, so the manager is looked up
  // when it is needed and doesn't have to exist yet.
  auto& popups = project.services.Bind<platform::IRewardedUiAdapter>(std::make_unique<ui::RewardedUiAdapter>(
      [] { return core::ProjectContext::GetInstance<ui::WindowsManager>(); }));
  const auto& config = project.Get<core::IConfigController>();
  // This is read once, while binding. If the controller or the configuration changes later, the
  // settings that are already loaded stay in use.
  const bool mustConfirmDefeat = project.Get<game::AreYouSureController>().Enabled;
  const auto settings = engine::LoadRecord<platform::RewardedManagerSettings>(
      project.engine, ChooseRewardedSettings(config, mustConfirmDefeat));
  auto& rewardedAds =
      project.Bind<platform::RewardedManager>(project.Get<platform::AdsManager>(), config, popups, settings);
  // The manager only announces the click, and the sound is played here. That keeps the sound code
  // of the UI out of the platform service.
  project.Listen(rewardedAds.ClickSoundRequested, [] { ui::PlaySound(base::SoundType::Button); });
}

// Windows are looked up at the time of the call, as this function is handed over before a warning
// is due. Without a windows manager, nothing opens. The empty transition makes the warning appear
// without an animation.
static void OpenAdWarning(std::function<void()> whenClosed) {
  if (auto* windows = core::ProjectContext::GetInstance<ui::WindowsManager>())
    windows->Open<ui::AdWarningWindowController>(ui::AdWarningWindowSettings{std::move(whenClosed)}, false,
                                                 std::make_shared<ui::EmptyTransition>());
}

// The controller gets its knowledge of the game as two functions: one that tells whether the
// tutorial of a mode is complete, and one that opens the warning. The first refers to the
// TutorialProvider, which must therefore live at least as long as the controller.
void BindAdWarning(Binding& project) {
  const auto& tutorial = project.Get<game::TutorialProvider>();
  project.Bind<platform::AdWarningController>(
      project.Get<platform::AdsManager>(),
      platform::AdWarningController::Game{
          [&tutorial](base::GameMode mode) { return tutorial.IsTutorialComplete(mode); }, OpenAdWarning});
}

// HandleSessionChanges() uses this controller to show a promotion when a new session starts.
void BindCrossPromo(Binding& project) {
  project.Bind<platform::MainCrossPromoController>(project.Get<platform::AdsManager>());
}

}  // namespace app
