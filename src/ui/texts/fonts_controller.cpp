/*
 * Keeps one set of fonts loaded that suits the current language. A language change selects an
 * entry of the settings, and loading tries the entry's package first and its built-in file second,
 * then raises FontsUpdated. If the package still has to be downloaded, its arrival runs the
 * loading again, so listeners can be called twice for one language change. Until Initialize has
 * run, GetFont finds no fonts.
 */
#include "ui/texts/fonts_controller.h"

#include <algorithm>

#include "core/services/project_context.h"
#include "engine/content/assets.h"
#include "engine/content/content_package.h"
#include "engine/scene/layout.h"

namespace ui {

namespace {
bool SupportsLanguage(const FontFileMeta& fontFile, std::string_view code) {
  // Compares whole codes, so a code that is merely part of a listed one doesn't count.
  return std::ranges::count(base::Split(fontFile.Languages, ' '), code) > 0;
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
  // The subscription reports only later changes, so the language that is already set is handled
  // here.
  OnLanguageChanged();
}

// Returns the first entry that lists the language, or the very first entry if none does.
const FontFileMeta* FontsController::SelectFontFileMeta(std::string_view code) const {
  for (const FontFileMeta& fontFile : _settings.Fonts)
    if (SupportsLanguage(fontFile, code)) return &fontFile;
  return _settings.Fonts.empty() ? nullptr : &_settings.Fonts.front();
}

void FontsController::OnLanguageChanged() {
  const FontFileMeta* fontFile = SelectFontFileMeta(_localization.GetActual());
  // Languages that share an entry share its fonts, so nothing needs to be loaded. Comparing
  // pointers works because _settings is const and its entries stay in place. With empty settings
  // both pointers are null, so this line also keeps LoadFontFile from using a null entry.
  if (fontFile == _currentFontFileMeta) return;
  // Close the old package here, because the new entry may have no package and would then never
  // reach the code in LoadFromPackage that closes it.
  if (_openPackage) _engine.GetAssets().Close(*_openPackage);
  _openPackage = nullptr;
  // Set this before loading, because LoadFontFile and the functions it calls read the entry from
  // this field.
  _currentFontFileMeta = fontFile;
  LoadFontFile();
}

void FontsController::LoadFontFile() {
  if (!LoadFromPackage())
    _currentFontFile = engine::LoadRecord<FontFile>(_engine, _currentFontFileMeta->FontFileReference);
  FontsUpdated.Invoke();
}

// Loads the fonts from the current language's package. If the package hasn't been downloaded yet, starts the
// download and returns false.
bool FontsController::LoadFromPackage() {
  const std::string& packageId = _currentFontFileMeta->VgasLink;
  if (!_packages || packageId.empty()) return false;
  if (const auto packagePath = _packages->GetResourcePath(packageId)) return LoadFromPackage(*packagePath);
  DownloadPackage();
  return false;
}

// When the package arrives, it replaces the built-in fonts, unless the game has switched to a language with
// other fonts in the meantime.
void FontsController::DownloadPackage() {
  const FontFileMeta* fontFile = _currentFontFileMeta;
  _packages->Download(fontFile->VgasLink, [self = base::Ref(this), fontFile] {
    // The entry is compared with the one for which the download started. A change between
    // languages that share this entry doesn't matter, so the fonts are still loaded then.
    const bool isStillNeeded = self && self->_currentFontFileMeta == fontFile;
    if (isStillNeeded) self->LoadFontFile();
  });
}

bool FontsController::LoadFromPackage(const base::Path& packagePath) {
  if (_openPackage) _engine.GetAssets().Close(*_openPackage);
  _openPackage = _engine.GetAssets().Open(packagePath);
  const std::string recordFile = _openPackage ? _openPackage->FindFirstOfType(FontFile::RecordName) : "";
  // The name is empty if the package couldn't be opened or contains no FontFile. LoadFontFile then
  // uses the built-in file.
  if (recordFile.empty()) return false;
  return engine::RunSafely("FontsController.LoadFromPackage", [&] {
    _currentFontFile = engine::LoadRecord<FontFile>(_engine, _openPackage->Prefix() + recordFile);
  });
}

const StyledFont* FontsController::GetFont(ProjectFontStyle style) const {
  // The result points into _currentFontFile, which each load replaces, so callers must ask again
  // after FontsUpdated instead of keeping the pointer.
  const auto font = std::ranges::find(_currentFontFile.Fonts, style, &StyledFont::Style);
  return font == _currentFontFile.Fonts.end() ? nullptr : &*font;
}

}  // namespace ui
