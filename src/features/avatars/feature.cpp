/*
 * Starts the avatars feature: loads the shipped settings, creates the controllers and connects
 * them to the rest of the game. RegisterTypes makes the components known to the engine by name.
 * Bind asks CreateController for a working controller and falls back to DummyAvatarsController, so
 * other features find an ISudokuAvatarsController either way. The pane, the win screen widget and
 * the reward popup are only added if the controller is enabled.
 */
#include "features/avatars/feature.h"

#include "engine/content/assets.h"
#include "features/avatars/avatars_settings.h"
#include "features/avatars/host/avatars_provider.h"
#include "features/avatars/host/game_adapter.h"
#include "features/avatars/host/player_avatar_view.h"
#include "features/avatars/host/win_screen_parts.h"
#include "features/avatars/screens/avatars_reward_screen.h"
#include "features/avatars/screens/avatars_screen.h"
#include "features/avatars/screens/avatars_widget.h"
#include "features/avatars/screens/avatars_window_blackout.h"
#include "features/avatars/screens/unused_components.h"
#include "features/avatars/wire/avatar_list.h"
#include "features/me/me_panes.h"
#include "menu/me_controller.h"
#include "ui/windows/named_windows.h"

namespace avatars {

namespace {
// `costType` must not be None, because its value of -1 would become 4294967295 in the cast below.
// CreateController ensures this by calling HasAvatars first. DefaultAvatar and both timeouts keep
// the defaults from AvatarsSettings.
AvatarsSettings LoadShippedSettings(core::Binding& project, AvatarsCostType costType) {
  const auto list = AvatarList::Parse(project.engine.GetAssets().ReadText("config/avatars").value());
  const std::string cdn = project.Get<content::ServerAddresses>().Root + "/cdn/avatars/";
  const auto catalogue = list.BasicCatalog(static_cast<std::uint32_t>(costType), {cdn});
  return {.PreloadedBasicAvatarsCount = 3,
          .EnabledSwipes = true,
          .DefaultCatalog = serialization::Serialize(catalogue).value()};
}

// Makes the avatars available to leaderboards, and registers the avatars window, so that it can be opened by
// name.
void ShareWithOtherFeatures(core::Binding& project, AvatarsController& avatars, AvatarsAdapter& adapter,
                            AvatarsCostType costType) {
  project.services.BindWithImplementation<IAvatarsProvider>(
      std::make_unique<AvatarsProvider>(avatars, costType));
  // The handler ignores the manager it is given, because the adapter chooses between the "Me" tab
  // on tablets and a separate window elsewhere.
  const auto openAvatarsScreen = [&adapter](ui::WindowsManager&) { adapter.OpenAvatarsScreen(); };
  project.Get<ui::NamedWindows>().Add("avatars", openAvatarsScreen);
}

// Returns null if avatars are unavailable.
std::unique_ptr<ISudokuAvatarsController> CreateController(core::Binding& project) {
  const AvatarsConfigProvider config(project.Get<core::IConfigController>());
  auto& profilePage = project.Get<menu::ISudokuMeController>();
  const auto& features = project.Get<platform::FeatureConfig>();
  // This check comes before anything is bound, so an unavailable feature leaves nothing behind in
  // the project.
  if (!HasAvatars(features, config.IsValid(), profilePage.IsEnabled())) return nullptr;

  auto& adapter = project.Bind<AvatarsAdapter>(engine::Template("layouts/controls/toast"), profilePage);
  auto& avatars = project.Bind<AvatarsController>();
  avatars.Init(AvatarsControllerSetup::FromContainer(project.engine, adapter, {.Basic = true}),
               LoadShippedSettings(project, config.CostType()));
  // IsEnabled is asked after Init, which receives the configuration. Returning here leaves
  // AvatarsController bound, but registers neither IAvatarsProvider nor the "avatars" window.
  if (!avatars.IsEnabled()) return nullptr;

  ShareWithOtherFeatures(project, avatars, adapter, config.CostType());
  const SudokuAvatarsController::Services services{.avatars = avatars,
                                                   .themes = project.Get<ui::GameThemeManager>(),
                                                   .signals = project.Get<base::GlobalSignals>()};
  // The constructor starts to listen for finished levels and clears the reward queue, so neither
  // happens if avatars are unavailable.
  return std::make_unique<SudokuAvatarsController>(services, config.CostType());
}
}  // namespace

// Each name is a separate string, so renaming a class doesn't change the name under which the
// engine knows it.
void RegisterTypes(engine::Types& types) {
  types.Add<AvatarsScreenVc, ui::AbstractWindowViewController>("AvatarsScreenVc");
  types.Add<AvatarsRewardScreenVc, ui::AbstractWindowViewController>("AvatarsRewardScreenVc");
  types.Add<AvatarsWindowBlackout>("AvatarsWindowBlackout");
  types.Add<AvatarsScreenAnimation>("AvatarsScreenAnimation");
  types.Add<AvatarsWindowContent>("AvatarsWindowContent");
  types.Add<AvatarsTabsViewer>("AvatarsTabsViewer");
  types.Add<AvatarsTab>("AvatarsTab");
  types.Add<AvatarsRetryRowView>("AvatarsRetryRowView");
  types.Add<AvatarsRowView>("AvatarsRowView");
  types.Add<AvatarsCellView>("AvatarsCellView");
  types.Add<AvatarsTooltip>("AvatarsTooltip");
  types.Add<AvatarsWidget>("AvatarsWidget");
  types.Add<AvatarsSpriteContainer>("AvatarsSpriteContainer");
  types.Add<AvatarsUserAvatar>("AvatarsUserAvatar");
  types.Add<SudokuPlayerAvatarView>("SudokuPlayerAvatarView");
  types.Add<AvatarsProgressBar>("AvatarsProgressBar");
  types.Add<AvatarsRotatingObject>("AvatarsRotatingObject");
  types.Add<AvatarsThemedComponent>("AvatarsThemedComponent");
  types.Add<AvatarsThemedSelectableObject>("AvatarsThemedSelectableObject");
}

void Bind(core::Binding& project) {
  auto controller = CreateController(project);
  if (!controller) controller = std::make_unique<DummyAvatarsController>();
  // The container takes ownership, so `controller` is empty from here on and the code below uses
  // the reference. The next line offers the same object under the interface of the same name in
  // `game`.
  ISudokuAvatarsController& avatars = project.services.Bind(std::move(controller));
  project.services.BindExisting<game::ISudokuAvatarsController>(avatars);
  if (!avatars.IsEnabledAndValid()) return;

  project.Get<me::MePanes>().Add(me::MeWindowElementType::Avatars,
                                 {.ContentTemplate = engine::Template("layouts/avatars/pane")});
  // `avatars` is itself a reference, so the lambda refers to the controller and not to a local
  // variable of Bind.
  const auto createWidgetProvider = [&avatars] {
    return std::make_unique<AvatarsWinScreenWidgetProvider>(avatars);
  };
  project.Get<game::WinWidgetFeatures>().Add(game::WinWidget::Avatars, createWidgetProvider);
  // Captures the engine separately, so that the lambda doesn't depend on the `project` parameter.
  // Each call creates a new popup, which starts with no reward shown.
  const auto createRewardPopup = [&engine = project.engine, &avatars] {
    return std::make_unique<AvatarsWinScreenPopup>(engine, avatars);
  };
  project.Get<menu::WinScreenPopups>().Add(createRewardPopup);
}

}  // namespace avatars
