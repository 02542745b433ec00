#include "features/events/feature.h"

#include "content/application.h"
#include "content/network/network.h"
#include "content/network/server_addresses.h"
#include "core/saves/application_folders.h"
#include "core/services/binding.h"
#include "core/settings/config_controller.h"
#include "core/settings/profiles.h"
#include "engine/scene/types.h"
#include "features/awards/awards_manager.h"
#include "features/events/chains/chain_banner.h"
#include "features/events/host/croco_quest_cache.h"
#include "features/events/host/events_core_wrapper.h"
#include "features/events/host/events_game_strategy.h"
#include "features/events/host/events_popups.h"
#include "features/events/host/events_widget_provider.h"
#include "features/events/host/game_adapters.h"
#include "features/events/screens/common_popups.h"
#include "features/events/screens/event_text.h"
#include "features/events/screens/events_banners_adapter.h"
#include "features/events/screens/gift_box.h"
#include "features/events/screens/popup_contents.h"
#include "features/events/screens/themed_states_button.h"
#include "features/seasons/live_ops_controller.h"
#include "game/flow/kinds/game_type_controller.h"
#include "menu/banners/menu_banners.h"
#include "platform/notifications/notifications_controller.h"
#include "platform/services/feature_config.h"
#include "platform/services/vard_ab_controller_decorator.h"
#include "platform/services/vard_app_controller.h"
#include "platform/services/vard_utils.h"
#include "platform/services/vard_zendesk.h"
#include "ui/texts/localization_controller.h"
#include "ui/themes/game_theme_manager.h"

namespace events {

namespace {
// Tests may already have registered their own implementation.
IEventsAdapterRewards& GetOrBindRewards(core::Binding& project) {
  auto* bound = project.GetInstance<IEventsAdapterRewards>();
  return bound ? *bound : project.Bind<EventsAdapterRewards>();
}

EventsController& BindController(core::Binding& project, EventsAdapterLevels& levels) {
  const EventsServices services{.Engine = project.engine,
                                .Folders = project.Get<core::ApplicationFolders>(),
                                .Config = project.Get<core::IConfigController>(),
                                .App = project.Get<platform::VardAppController>(),
                                .Ab = project.Get<platform::VardAbControllerDecorator>(),
                                .Utils = project.Get<platform::VardUtils>(),
                                .Zendesk = project.Get<platform::VardZendesk>(),
                                .Application = project.Get<content::IApplication>(),
                                .Network = project.Get<content::ENetwork>(),
                                .Addresses = project.Get<content::ServerAddresses>(),
                                .Localization = project.Get<ui::LocalizationController>(),
                                .Awards = project.Get<awards::AwardsManager>(),
                                .AdapterUi = project.Bind<EventsAdapterUi>(),
                                .AdapterLevels = levels,
                                .AdapterTutorial = project.Bind<EventsAdapterTutorial>(
                                    project.GetInstance<seasons::LiveOpsController>()),
                                .AdapterBanner = project.Bind<EventsAdapterBannerType>(),
                                .AdapterRewards = GetOrBindRewards(project)};
  return project.Bind<EventsController>(services, EventCoreSettings{});
}

void RegisterEventLevels(core::Binding& project, EventsCoreWrapper& liveEvents,
                         CrocoQuestCacheController& savedQuestState) {
  const auto createStrategy = [&liveEvents, &savedQuestState,
                               &saves = project.Get<game::ILiveOpsSaveManager>()] {
    return std::make_unique<EventsGameStrategy>(liveEvents, savedQuestState, saves);
  };
  project.gameScope.Own(
      project.Get<game::GameTypeController>().AddGameType(base::GameType::EventsLimited, createStrategy));
  const auto reportPendingLossInMenu = [&liveEvents,
                                        &savedQuestState](const ui::WindowsManager* menuWindows) {
    if (menuWindows) ReportPendingLoss(liveEvents, savedQuestState);
  };
  project.Listen(project.Get<game::SceneHelper>().MenuWindowsChanged, reportPendingLossInMenu);
}

void AddMenuAndWinScreenParts(core::Binding& project, EventsPublicApi& api) {
  menu::AddBanner(project.services, {"layouts/events/banners", menu::BannerPriority::Events});
  project.Get<menu::MainScreenPopups>().Add(
      [&api](const auto&) { return std::make_unique<CommonEventsCoreMainScreenPopup>(api); });
  project.Get<menu::WinScreenPopups>().Add(
      [&api] { return std::make_unique<EventsCoreWinScreenPopup>(api); });
  project.Get<game::WinWidgetFeatures>().Add(game::WinWidget::Events,
                                             [&api] { return std::make_unique<EventsWidgetProvider>(api); });
}
}  // namespace

void RegisterTypes(engine::Types& types) {
  types.Add<CommonTutorialPopupVc, ui::AbstractWindowViewController>("CommonTutorialPopupVc");
  types.Add<CommonRewardPopupVc, ui::AbstractWindowViewController>("CommonRewardPopupVc");
  types.Add<CommonFinishPopupVc, ui::AbstractWindowViewController>("CommonFinishPopupVc");
  types.Add<CommonFinishPopupContent>("CommonFinishPopupContent");
  types.Add<CommonFinishAwardContent>("CommonFinishAwardContent");
  types.Add<CommonSliderPage>("CommonSliderPage");
  types.Add<CommonEventsLocalizedText>("CommonEventsLocalizedText");
  types.Add<CommonEventsThemedStatesButton>("CommonEventsThemedStatesButton");
  types.Add<CommonEventsGiftBox>("CommonEventsGiftBox");
  types.Add<ChainBanner>("ChainBanner");
  types.Add<EventsBannersAdapter>("EventsBannersAdapter");
  types.Add<EventBannerHolder>("EventBannerHolder");
}

void Bind(core::Binding& project) {
  if (project.Get<platform::FeatureConfig>().IsAlwaysDisabled(platform::Feature::EventsCore)) return;
  auto& savedQuestState = project.Bind<CrocoQuestCacheController>(project.SaveFile("croco.dat"),
                                                                  project.Get<core::IDataProvider>());
  auto& levels = project.Bind<EventsAdapterLevels>(
      EventsAdapterLevels::Services{.Profile = project.Get<core::GameProfileManager>(),
                                    .Levels = project.Get<game::EventLevelServices>(),
                                    .StartEvent = project.GetInstance<game::ILiveOpsStartEvent>(),
                                    .Croco = savedQuestState});
  EventsPublicApi& api = BindController(project, levels).PublicApi();
  auto& liveEvents = project.Bind<EventsCoreWrapper>(
      EventsCoreWrapper::Services{.Api = api,
                                  .Levels = levels,
                                  .Signals = project.Get<base::GlobalSignals>(),
                                  .Themes = project.Get<ui::GameThemeManager>()});
  project.services.BindExisting<game::ILiveEvents>(liveEvents);
  project.services.BindExisting<game::IEventsLinks>(liveEvents);
  project.services.BindExisting<menu::IWinEventColours>(liveEvents);
  RegisterEventLevels(project, liveEvents, savedQuestState);
}

void Start(core::Binding& project) {
  auto* framework = project.GetInstance<EventsController>();
  if (!framework) return;
  framework->Initialize();
  if (!framework->IsEnabled()) return;
  project.Bind<platform::EventsNotificationAdapter>(project.Get<platform::NotificationsController>(),
                                                    project.Get<platform::VardAppController>(),
                                                    framework->PublicApi());
  AddMenuAndWinScreenParts(project, framework->PublicApi());
}

}  // namespace events
