// The typefaces of the rating window's own texts: a downloaded package for each group of languages.
#pragma once

#include <set>

#include "base/scope.h"
#include "content/delivery/resources_provider.h"
#include "ui/texts/fonts_controller.h"

namespace rating {

// Hands out only packages that can be read. The others are reported and thrown away, to be fetched anew.
class RateUsFontPackages final : public ui::IFontPackages {
 public:
  RateUsFontPackages(engine::Engine& engine, content::ResourcesProvider& resources)
      : _engine(engine), _resources(resources) {}

  std::optional<base::Path> GetResourcePath(const std::string& id) override;
  void Download(const std::string& id, std::function<void()> whenDone) override;
  const std::string& InUse() const { return _inUse; }  // empty while the last one asked for is missing

 private:
  bool IsReadable(const std::string& id, const base::Path& path);

  engine::Engine& _engine;
  content::ResourcesProvider& _resources;
  std::string _inUse;
  base::Scope _scope;
};

class RateUsFontsController {
 public:
  RateUsFontsController(engine::Engine& engine, ui::LocalizationController& localization,
                        const ui::FontsControllerSettings& settings, content::ResourcesProvider& resources);

  bool IsFontReady() const;  // the package of the present language is there
  ui::FontsController& Fonts() { return _fonts; }

 private:
  const ui::LocalizationController& _localization;
  const ui::FontsControllerSettings& _settings;
  RateUsFontPackages _packages;
  ui::FontsController _fonts;
};

}  // namespace rating
