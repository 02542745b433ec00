#include "features/rating/feature.h"

#include "features/rating/rate_us_controller.h"
#include "game/core/play/level_events_provider.h"
#include "platform/services/vard_utils.h"

namespace rating {

void RegisterTypes(engine::Types& types) {
  types.Add<RateUsWindowView, ui::BaseWindowView>("RateUsWindowView");
}

void Bind(core::Binding& project) {
  using engine::LoadRecord;
  auto& store = project.Get<core::IDataProvider>();
  auto& remoteConfig = project.Get<core::IConfigController>();
  auto& nativeProvider = project.Bind<NativeRateUsProviderAndroid>(project.Get<platform::VardUtils>());
  auto& logicController = project.Bind<RateUsLogicController>(
      RateUsLogicController::Services{store, remoteConfig, nativeProvider},
      LoadRecord<RateUsConfig>(project.engine, "config/rating/prompt"));
  project.Listen(project.Get<game::LevelEventsProvider>().LevelFinished,
                 [&logicController](bool isWin, const auto&...) {
                   logicController.RegisterEvent(isWin ? RateEventType::Success : RateEventType::Failure);
                 });
  auto& localizationFacade = project.Bind<RateUsLocalizationFacade>(
      RateUsLocalizationFacade::Services{.Engine = project.engine,
                                         .Store = store,
                                         .Remote = remoteConfig,
                                         .Resources = project.Get<content::ResourcesProvider>(),
                                         .Languages = project.Get<ui::ILanguageDetector>(),
                                         .GameTexts = project.Get<ui::LocalizationController>(),
                                         .GameFonts = project.Get<ui::FontsController>(),
                                         .Logic = logicController},
      LoadRecord<ui::FontsControllerSettings>(project.engine, "config/rating/fonts"),
      LoadRecord<ui::CultureInfoConfig>(project.engine, "config/separators"));
  auto& ratingController = project.Bind<RateUsController>(RateUsController::Services{
      logicController, nativeProvider, localizationFacade, project.Bind<RateUsUiAdapter>()});
  project.services.BindExisting<menu::IRatingPrompt>(ratingController);
  project.Get<menu::WinScreenPopups>().Add(
      [&ratingController] { return std::make_unique<RateUsWinScreenPopup>(ratingController); });
}

}  // namespace rating
