// Downloads and provides the fonts for the text in the rating window.
#pragma once

#include <set>

#include "base/scope.h"
#include "content/delivery/resources_provider.h"
#include "ui/texts/fonts_controller.h"

namespace rating {

// Finds and downloads font packs. Deletes unreadable ones, so that they are downloaded again.
class RateUsFontPackages final : public ui::IFontPackages {
 public:
  RateUsFontPackages(engine::Engine& engine, content::ResourcesProvider& resources)
      : _engine(engine), _resources(resources) {}

  std::optional<base::Path> GetResourcePath(const std::string& id) override;
  void Download(const std::string& id, std::function<void()> onDone) override;
  // The id of the last requested pack. Empty if this pack is missing or invalid.
  const std::string& CurrentPackId() const { return _currentPackId; }

 private:
  bool IsReadable(const std::string& id, const base::Path& path);

  engine::Engine& _engine;
  content::ResourcesProvider& _resources;
  std::string _currentPackId;
  base::Scope _scope;
};

class RateUsFontsController {
 public:
  RateUsFontsController(engine::Engine& engine, ui::LocalizationController& localization,
                        const ui::FontsControllerSettings& settings, content::ResourcesProvider& resources);

  bool IsFontReady() const;  // whether the pack for the current language is available
  ui::FontsController& Fonts() { return _fonts; }

 private:
  const ui::LocalizationController& _localization;
  const ui::FontsControllerSettings& _settings;
  RateUsFontPackages _packages;
  ui::FontsController _fonts;
};

}  // namespace rating
