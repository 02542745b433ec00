#include "ui/texts/fonts_controller.h"

#include <algorithm>

#include "core/services/project_context.h"
#include "engine/content/assets.h"
#include "engine/scene/layout.h"

namespace ui {

namespace {
bool SupportsLanguage(const FontFileMeta& meta, std::string_view code) {
  return std::ranges::count(base::Split(meta.Languages, ' '), code) > 0;
}
}  // namespace

void FontFileMeta::Describe(engine::Fields& fields) {
  fields("languages", Languages);
  fields("file", FontFileReference);
  fields("package", VgasLink);
}

void FontsControllerSettings::Describe(engine::Fields& fields) {
  fields("fonts", Fonts);
}

FontsController::FontsController(engine::Engine& engine, LocalizationController& localization,
                                 FontsControllerSettings settings, IFontPackages* packages)
    : _engine(engine), _localization(localization), _settings(std::move(settings)), _packages(packages) {}

FontsController::~FontsController() = default;

FontsController* FontsController::Instance() {
  return core::ProjectContext::GetInstance<FontsController>();
}

void FontsController::Initialize() {
  _onLanguageChange = _localization.OnLanguageChange.Subscribe([this] { OnLanguageChanged(); });
  OnLanguageChanged();
}

// Returns the first entry that lists the language. If there is none, returns the first of all entries.
const FontFileMeta* FontsController::SelectFontFileMeta(std::string_view code) const {
  for (const FontFileMeta& meta : _settings.Fonts)
    if (SupportsLanguage(meta, code)) return &meta;
  return _settings.Fonts.empty() ? nullptr : &_settings.Fonts.front();
}

void FontsController::OnLanguageChanged() {
  const FontFileMeta* meta = SelectFontFileMeta(_localization.GetActual());
  if (meta == _currentFontFileMeta) return;
  if (_openPackage) _engine.GetAssets().Close(*_openPackage);
  _openPackage = nullptr;
  _currentFontFileMeta = meta;
  LoadFontFile();
}

void FontsController::LoadFontFile() {
  if (!LoadFromPackage())
    _currentFontFile = engine::LoadRecord<FontFile>(_engine, _currentFontFileMeta->FontFileReference);
  FontsUpdated.Invoke();
}

// Loads the typefaces from the current language's package. If the package hasn't been downloaded yet, starts
// the download and returns false. When the package arrives, it replaces the built-in typefaces, unless the
// player has selected another language in the meantime.
bool FontsController::LoadFromPackage() {
  const FontFileMeta* meta = _currentFontFileMeta;
  if (!_packages || meta->VgasLink.empty()) return false;
  const auto path = _packages->GetResourcePath(meta->VgasLink);
  if (!path) {
    _packages->Download(meta->VgasLink, [self = base::Ref(this), meta] {
      if (self && self->_currentFontFileMeta == meta) self->LoadFontFile();
    });
    return false;
  }
  if (_openPackage) _engine.GetAssets().Close(*_openPackage);
  _openPackage = _engine.GetAssets().Open(*path);
  const std::string file = _openPackage ? _openPackage->FirstOf(FontFile::RecordName) : "";
  if (file.empty()) return false;
  return engine::Guard("FontsController.LoadFromPackage", [&] {
    _currentFontFile = engine::LoadRecord<FontFile>(_engine, _openPackage->Prefix() + file);
  });
}

const StyledFont* FontsController::GetFont(ProjectFontStyle style) const {
  const auto font = std::ranges::find(_currentFontFile.Fonts, style, &StyledFont::Style);
  return font == _currentFontFile.Fonts.end() ? nullptr : &*font;
}

}  // namespace ui
