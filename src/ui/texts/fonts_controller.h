// The typefaces of the language in use. A language may have its own in a package that is downloaded when it
// is first chosen; until then it shows in the built-in ones.
#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "base/files.h"
#include "ui/texts/font_styles.h"
#include "ui/texts/localization_controller.h"

namespace engine {
class ContentPackage;
}

namespace ui {

// Where packages with typefaces are downloaded from.
class IFontPackages {
 public:
  virtual ~IFontPackages() = default;
  // None when it has not been downloaded.
  virtual std::optional<base::Path> GetResourcePath(const std::string& resourceId) = 0;
  // Calls back when it is there, also after a later attempt, but never inside this call.
  virtual void Download(const std::string& resourceId, std::function<void()> whenDone) = 0;
};

struct FontFileMeta {
  std::string Languages;          // main codes: "en de es"
  std::string FontFileReference;  // the built-in file
  std::string VgasLink;           // the package with a better one, if there is any

  void Describe(engine::Fields& fields);  // languages, file, package
};

struct FontsControllerSettings {
  static constexpr std::string_view RecordName = "FontsControllerSettings";

  std::vector<FontFileMeta> Fonts;
  void Describe(engine::Fields& fields);  // fonts (list)
};

class FontsController : public base::Tracked {
 public:
  FontsController(engine::Engine& engine, LocalizationController& localization,
                  FontsControllerSettings settings, IFontPackages* packages = nullptr);
  virtual ~FontsController();
  FontsController(const FontsController&) = delete;

  static FontsController* Instance();  // the game's own, as the container has it

  void Initialize();
  base::Signal<> FontsUpdated;
  const StyledFont* GetFont(ProjectFontStyle style) const;  // none when the present file lacks it

 private:
  const FontFileMeta* SelectFontFileMeta(std::string_view code) const;
  void OnLanguageChanged();
  void LoadFontFile();
  bool LoadFromPackage();

  engine::Engine& _engine;
  LocalizationController& _localization;
  const FontsControllerSettings _settings;
  IFontPackages* _packages;
  const FontFileMeta* _currentFontFileMeta = nullptr;
  FontFile _currentFontFile;
  base::Ref<engine::ContentPackage> _openPackage;
  base::Subscription _onLanguageChange;
};

}  // namespace ui
