// Creates the localisation and font services from the settings in assets/config, and adds them to the service
// container. BindFonts can be called later than BindLocalization, once packages can be downloaded.
#pragma once

#include "core/services/context.h"
#include "ui/texts/fonts_controller.h"

namespace ui {

// Adds ILanguageDetector, LocalizationTextFileProvider, LocalizationController and ILocalizationListener.
LocalizationController& BindLocalization(core::ContextBase& context, engine::Engine& engine,
                                         std::unique_ptr<ILanguageDetector> detector);
FontsController& BindFonts(core::ContextBase& context, engine::Engine& engine,
                           LocalizationController& localization, IFontPackages* packages = nullptr);

}  // namespace ui
