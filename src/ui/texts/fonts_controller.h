// Provides the fonts for the current language. If the settings name a package with better fonts for it, the
// package is downloaded, and built-in fonts are used until it arrives.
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

// Downloads font packages.
class IFontPackages {
 public:
  virtual ~IFontPackages() = default;
  // Returns std::nullopt if the package hasn't been downloaded yet.
  virtual std::optional<base::Path> GetResourcePath(const std::string& resourceId) = 0;
  // Calls `onDownloaded` once the package is available, but never before this function has returned.
  virtual void Download(const std::string& resourceId, std::function<void()> onDownloaded) = 0;
};

struct FontFileMeta {
  std::string Languages;          // main codes, such as "en de es"
  std::string FontFileReference;  // the built-in FontFile
  std::string VgasLink;           // the id of a package with better fonts, may be empty

  void Describe(engine::Fields& fields);  // Fields: languages, file, package
};

struct FontsControllerSettings {
  static constexpr std::string_view RecordName = "FontsControllerSettings";

  std::vector<FontFileMeta> Fonts;
  void Describe(engine::Fields& fields);  // Fields: fonts (list)
};

class FontsController : public base::Tracked {
 public:
  FontsController(engine::Engine& engine, LocalizationController& localization,
                  FontsControllerSettings settings, IFontPackages* packages = nullptr);
  virtual ~FontsController();
  FontsController(const FontsController&) = delete;

  static FontsController* Instance();  // from the service container

  void Initialize();
  base::Signal<> FontsUpdated;
  const StyledFont* GetFont(ProjectFontStyle style) const;  // null if the current FontFile lacks it

 private:
  const FontFileMeta* SelectFontFileMeta(std::string_view code) const;
  void OnLanguageChanged();
  void LoadFontFile();
  bool LoadFromPackage();
  bool LoadFromPackage(const base::Path& packagePath);
  void DownloadPackage();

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
