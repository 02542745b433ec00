// Makes the game's texts and typefaces from the settings below assets/config and binds them: the language
// first, the typefaces when packages can be downloaded.
#pragma once

#include "core/services/context.h"
#include "ui/texts/fonts_controller.h"

namespace ui {

// ILanguageDetector, LocalizationTextFileProvider, LocalizationController and, for windows,
// ILocalizationListener.
LocalizationController& BindLocalization(core::ContextBase& context, engine::Engine& engine,
                                         std::unique_ptr<ILanguageDetector> detector);
FontsController& BindFonts(core::ContextBase& context, engine::Engine& engine,
                           LocalizationController& localization, IFontPackages* packages = nullptr);

}  // namespace ui
