#include "features/rating/texts/rate_us_localization_facade.h"

#include <algorithm>

#include "ui/packs/pack.h"

namespace rating {

namespace {
const std::string TextsId = "rate_us_loc";
constexpr std::string_view PreferredLanguageKey = "rate_preferred_language_code";
}  // namespace

struct RateUsLocalizationFacade::Module {
  Module(const RateUsLocalizationFacade& facade, std::unique_ptr<ui::Pack> texts,
         ui::LocalizationTextFiles files)
      : pack(std::move(texts)), provider(facade._services.Languages, std::move(files), facade._cultures) {
    provider.Initialize();
    localization.emplace(provider).Initialize();
    fonts.emplace(facade._services.Engine, *localization, facade._fontsSettings, facade._services.Resources);
  }

  // Keep the pack open, because the texts are read again when the language changes.
  std::unique_ptr<ui::Pack> pack;
  ui::LocalizationTextFileProvider provider;
  std::optional<ui::LocalizationController> localization;
  std::optional<RateUsFontsController> fonts;
  bool supportsLanguage = false;  // whether there are texts in the player's language
};

RateUsLocalizationFacade::RateUsLocalizationFacade(const Services& services,
                                                   ui::FontsControllerSettings fonts,
                                                   ui::CultureInfoConfig cultures)
    : _services(services), _fontsSettings(std::move(fonts)), _cultures(std::move(cultures)) {
  _scope.Listen(services.Remote.ConfigUpdated, [this] { LoadIfNeeded(); });
  LoadIfNeeded();
}

RateUsLocalizationFacade::~RateUsLocalizationFacade() = default;

// --- download

void RateUsLocalizationFacade::LoadIfNeeded() {
  const RateUsConfig config = _services.Logic.GetConfigFromNative();
  const bool usesOwnWindow = config.IsEnabled && config.CustomUiForAndroid;
  if (_module || !usesOwnWindow || _isLoading) return;
  _isLoading = true;
  const auto onFailed = [this] {
    _isLoading = false;
    RateUsAnalytics::SendLocalizationFailed(TextsId,
                                            RateUsAnalytics::LocalizationFailedReason::download_error,
                                            "Failed to download RateUs localization file");
  };
  _services.Resources.GetResourceAsBytesArray(
      TextsId, {.OnSuccess = _scope.WhileAlive([this](const base::Bytes& bytes) { OnTextsLoaded(bytes); }),
                .OnFailed = _scope.WhileAlive(onFailed)});
}

void RateUsLocalizationFacade::OnTextsLoaded(const base::Bytes& bytes) {
  _isLoading = false;
  auto pack = bytes.empty() ? nullptr : ui::Pack::Mount(_services.Engine, TextsId, bytes);
  const auto config = pack ? pack->FirstRecord<RateUsLocalizationConfig>() : std::nullopt;
  const auto isReadable = [](const ui::LocalizationTextFile& file) { return file.CreateData().has_value(); };
  if (config && std::ranges::any_of(config->FilesList, isReadable)) {
    _module = std::make_unique<Module>(*this, std::move(pack), *config);
    SelectModuleLanguage();
    return;
  }
  _services.Resources.InvalidateResource(TextsId);
  RateUsAnalytics::SendLocalizationFailed(TextsId, RateUsAnalytics::LocalizationFailedReason::read_exception,
                                          "Failed to read RateUs localization file " + TextsId);
}

// --- language

void RateUsLocalizationFacade::SetPreferredLanguage(std::string_view code) {
  _services.Store.SetValue(PreferredLanguageKey, code);
  SelectModuleLanguage();
}

void RateUsLocalizationFacade::ResetPreferredLanguage() {
  _services.Store.Delete(PreferredLanguageKey);
  SelectModuleLanguage();
}

void RateUsLocalizationFacade::SelectModuleLanguage() {
  if (!_module) return;
  std::vector<std::string> codes = _services.Languages.GetLocalizationCodes();
  codes.insert(codes.begin(), _services.Store.GetValue<std::string>(PreferredLanguageKey));
  const auto supportedCode =
      std::ranges::find_if(codes, [this](const std::string& code) { return ModuleHasLanguage(code); });
  _module->supportsLanguage = supportedCode != codes.end();
  if (_module->supportsLanguage) _module->localization->SetLanguage(*supportedCode);
}

bool RateUsLocalizationFacade::ModuleHasLanguage(std::string_view code) const {
  return !code.empty() && !ui::FixCode(code, _module->provider.Files()).empty();
}

// --- texts and fonts for the window

void RateUsLocalizationFacade::SelectLocalizationController() {
  _isModuleCurrent = _module && _module->supportsLanguage && _module->fonts->IsFontReady();
}

ui::LocalizationController& RateUsLocalizationFacade::CurrentController() const {
  return _isModuleCurrent ? *_module->localization : _services.GameTexts;
}

ui::FontsController& RateUsLocalizationFacade::CurrentFontsController() const {
  return _isModuleCurrent ? _module->fonts->Fonts() : _services.GameFonts;
}

}  // namespace rating
