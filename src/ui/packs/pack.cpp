#include "ui/packs/pack.h"

#include <algorithm>

#include "base/text.h"
#include "core/services/project_context.h"
#include "engine/content/assets.h"
#include "engine/content/content_package.h"
#include "engine/device/preferences.h"
#include "engine/scene/layout_file.h"
#include "ui/packs/pack_colours.h"
#include "ui/sound/playback_controller.h"
#include "ui/texts/localization_controller.h"
#include "ui/windows/windows_manager.h"

namespace ui {

using core::ProjectContext;

namespace {
constexpr std::string_view PackColoursName = "themes/colours";
constexpr std::string_view PackSoundsName = "config/sounds";
constexpr std::string_view PackWindowsName = "config/windows";

struct PackWindowList {
  static constexpr std::string_view RecordName = UiSceneSettings::RecordName;
  std::vector<UiSceneSettings::BlueprintEntry> phone;
  std::vector<UiSceneSettings::BlueprintEntry> tablet;

  void Describe(engine::Fields& fields) {
    fields("phone", phone);
    fields("tablet", tablet);
  }
};

// Remembers across launches which packs have valid layouts, because checking a pack takes several
// milliseconds. The list is discarded after an update of the game.
class ValidPacks {
 public:
  explicit ValidPacks(engine::Preferences& preferences) : _preferences(preferences) {
    static const std::string ProgramTag = base::MakeContentTag(base::Path("/proc/self/exe"));
    _tags = base::Split(preferences.GetText(Key).value_or(""), '\n');
    if (_tags.front() != ProgramTag) _tags = {ProgramTag};
  }

  bool Has(const std::string& tag) const { return std::ranges::find(_tags, tag) != _tags.end(); }
  void Add(const std::string& tag) {
    constexpr std::size_t MaximumPackCount = 30;
    if (_tags.size() > MaximumPackCount) _tags.erase(_tags.begin() + 1);
    _tags.push_back(tag);
    _preferences.SetText(Key, base::Join(_tags, "\n"));
  }

 private:
  static constexpr std::string_view Key = "packs_with_sound_layouts";
  engine::Preferences& _preferences;
  std::vector<std::string> _tags;  // the tag of the game's executable, then the tags of the packs
};

template <class Action>
bool TryOrLogWarning(Action action) {
  try {
    action();
    return true;
  } catch (const std::exception& error) {
    base::LogWarning("Pack", error.what());
    return false;
  }
}
}  // namespace

// The parts of the pack that have been loaded so far.
struct Pack::LoadedContents {
  std::unique_ptr<PackColours> colours;
  std::optional<SoundEngineSettings> sounds;
  base::Subscription textsRegistration;
  std::unique_ptr<UiSceneSettings> windows;
  std::vector<base::Ref<WindowsManager>> managers;
};

std::unique_ptr<Pack> Pack::Mount(engine::Engine& engine, const base::Path& file) {
  engine::ContentPackage* package = base::FileExists(file) ? engine.GetAssets().Open(file) : nullptr;
  return package ? std::make_unique<Pack>(engine, *package) : nullptr;
}

std::unique_ptr<Pack> Pack::Mount(engine::Engine& engine, std::string name, base::Bytes content) {
  engine::ContentPackage* package = engine.GetAssets().Open(std::move(name), std::move(content));
  return package ? std::make_unique<Pack>(engine, *package) : nullptr;
}

Pack::Pack(engine::Engine& engine, engine::ContentPackage& package)
    : _engine(engine), _package(package), _loaded(std::make_unique<LoadedContents>()) {}

Pack::~Pack() {
  for (const base::Ref<WindowsManager>& manager : _loaded->managers)
    if (manager) manager->RemoveSceneSettings(*_loaded->windows);
  if (auto* playback = ProjectContext::GetInstance<PlaybackController>(); playback && _loaded->sounds)
    playback->RemoveSettings(*_loaded->sounds);
  if (auto* themes = ThemeManager::Instance(); themes && _loaded->colours)
    themes->UnregisterThemeProvider(*_loaded->colours);
  _loaded.reset();
  if (_package) _engine.GetAssets().Close(*_package);
}

// --- contents

std::string_view Pack::WithoutPrefix(std::string_view name) const {
  return name.starts_with(_package->Prefix()) ? name.substr(_package->Prefix().size()) : name;
}

std::string Pack::NameOf(std::string_view name) const {
  return _package->Prefix() + std::string(WithoutPrefix(name));
}

bool Pack::Has(std::string_view name) const {
  return _package->Has(WithoutPrefix(name));
}

std::vector<std::string> Pack::Names() const {
  return _package->Names();
}

std::string Pack::FindFirstOfType(std::string_view type) const {
  return _package->FindFirstOfType(type);
}

std::optional<std::string> Pack::ReadText(std::string_view name) const {
  return _engine.GetAssets().ReadText(NameOf(name));
}

bool Pack::ReadRecord(std::string_view name, std::string_view rootElement,
                      void (*describe)(void*, engine::Fields&), void* record) const {
  return Has(name) && TryOrLogWarning([&] {
           engine::LoadRecordInto(_engine, NameOf(name), rootElement, describe, record);
         });
}

std::unique_ptr<engine::Node> Pack::TryBuildLayout(std::string_view name) const {
  std::unique_ptr<engine::Node> node;
  if (Has(name))
    TryOrLogWarning([&] { node = _engine.GetAssets().LoadLayoutFile(NameOf(name))->Build(_engine); });
  return node;
}

bool Pack::AreLayoutsValid() const {
  ValidPacks validPacks(_engine.GetPreferences());
  if (validPacks.Has(_package->Tag())) return true;
  const bool areValid = std::ranges::all_of(Names(), [this](const std::string& name) {
    return !name.starts_with("layouts/") || TryBuildLayout(name);
  });
  if (areValid) validPacks.Add(_package->Tag());
  return areValid;
}

// --- strings

// Returns the pack's text files, one for each language that both the game and the pack have.
std::optional<LocalizationTextFiles> Pack::Texts() const {
  const LocalizationController* localization = LocalizationController::Instance();
  if (!localization) return std::nullopt;
  LocalizationTextFiles files = localization->Provider().Files();
  std::erase_if(files.FilesList, [this](const LocalizationTextFile& file) { return !Has(file.File); });
  for (LocalizationTextFile& file : files.FilesList) file.File = NameOf(file.File);
  // The pack needs valid strings in the default language, which are shown if another language is missing.
  const auto defaultFile = std::ranges::find(files.FilesList, true, &LocalizationTextFile::IsDefault);
  const bool hasValidDefault = defaultFile != files.FilesList.end() && defaultFile->CreateData().has_value();
  if (!hasValidDefault) return std::nullopt;
  return files;
}

bool Pack::AddTexts(std::string type, std::string name, int priority) {
  if (_loaded->textsRegistration) return true;
  std::optional<LocalizationTextFiles> files = Texts();
  if (!files) return false;
  const base::Ref localization(LocalizationController::Instance());
  auto provider =
      std::make_unique<AdditionalLocalizationTextFileProvider>(type, name, *std::move(files), priority);
  if (!localization->TryAddAdditionalProvider(std::move(provider))) return false;
  const auto removeTexts = [localization, type = std::move(type), name = std::move(name)] {
    if (localization) localization->TryRemoveProvider(type, name);
  };
  _loaded->textsRegistration = base::Subscription(removeTexts);
  return true;
}

// --- colours and sounds

IThemeProvider* Pack::Colours() {
  if (_loaded->colours) return _loaded->colours.get();
  const std::optional<std::string> table = ReadText(PackColoursName);
  const auto* game = ProjectContext::GetInstance<GameThemeManager>();
  const ThemeManager* themes = ThemeManager::Instance();
  if (table && game && themes)
    _loaded->colours = PackColours::Read(*table, _package->Prefix(), game->Palettes(), *themes);
  return _loaded->colours.get();
}

bool Pack::AddColours() {
  IThemeProvider* colours = Colours();
  if (colours) ThemeManager::Instance()->RegisterThemeProvider(*colours);
  return colours != nullptr;
}

bool Pack::AddSounds(std::string_view idSuffix) {
  if (_loaded->sounds) return true;
  _loaded->sounds = Record<SoundEngineSettings>(PackSoundsName);
  if (!_loaded->sounds) return false;
  for (SoundModel& sound : _loaded->sounds->SoundsModels) sound.Id += idSuffix;
  // The sounds of packs that were opened earlier have a higher priority.
  const int priorityBelowEarlierPacks = -_package->Number();
  _loaded->sounds->Priority = priorityBelowEarlierPacks;
  if (auto* playback = ProjectContext::GetInstance<PlaybackController>())
    playback->AddSettings(*_loaded->sounds);
  return true;
}

// --- windows

// Loads all layouts now, so that damaged ones are noticed before the player opens a window.
static void LoadWindowLayouts(engine::Engine& engine, const PackWindowList& windowList) {
  for (const auto& phoneWindow : windowList.phone)
    engine.GetAssets().LoadLayoutFile(phoneWindow.blueprint.Layout());
  for (const auto& tabletWindow : windowList.tablet)
    engine.GetAssets().LoadLayoutFile(tabletWindow.blueprint.Layout());
}

UiSceneSettings* Pack::Windows() {
  if (_loaded->windows) return _loaded->windows.get();
  const auto windowList = Record<PackWindowList>(PackWindowsName);
  if (!windowList) return nullptr;
  TryOrLogWarning([&] {
    LoadWindowLayouts(_engine, *windowList);
    _loaded->windows = UiSceneSettings::Load(_engine, NameOf(PackWindowsName));
  });
  return _loaded->windows.get();
}

bool Pack::AddWindows(WindowsManager& manager) {
  if (!Windows()) return false;
  manager.AddUiSceneSettings(*_loaded->windows);
  std::erase_if(_loaded->managers,
                [&](const auto& addedManager) { return !addedManager || addedManager == &manager; });
  _loaded->managers.emplace_back(manager);
  return true;
}

}  // namespace ui
