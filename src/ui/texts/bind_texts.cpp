#include "ui/texts/bind_texts.h"

#include "engine/scene/layout.h"

namespace ui {

LocalizationController& BindLocalization(core::ContextBase& context, engine::Engine& engine,
                                         std::unique_ptr<ILanguageDetector> detector) {
  auto& languages = context.Bind(std::move(detector));
  auto& provider = context.Bind(std::make_unique<LocalizationTextFileProvider>(
      languages, engine::LoadRecord<LocalizationTextFiles>(engine, "config/languages"),
      engine::LoadRecord<CultureInfoConfig>(engine, "config/separators")));
  provider.Initialize();
  auto& localization = context.Bind(std::make_unique<LocalizationController>(provider));
  localization.Initialize();
  context.Bind<ILocalizationListener>(std::make_unique<LocalizationListener>(localization));
  return localization;
}

FontsController& BindFonts(core::ContextBase& context, engine::Engine& engine,
                           LocalizationController& localization, IFontPackages* packages) {
  auto& fonts = context.Bind(std::make_unique<FontsController>(
      engine, localization, engine::LoadRecord<FontsControllerSettings>(engine, "config/fonts"), packages));
  fonts.Initialize();
  return fonts;
}

}  // namespace ui
