// Creates the localisation and font services. Call BindFonts once packages can be downloaded;
// BindLocalization can run earlier.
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
