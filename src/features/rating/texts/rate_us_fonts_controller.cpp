#include "features/rating/texts/rate_us_fonts_controller.h"

#include <algorithm>

#include "base/text.h"
#include "features/rating/rules/rate_us_analytics.h"
#include "ui/packs/pack.h"

namespace rating {

using Failure = RateUsAnalytics::LocalizationFailedReason;

std::optional<base::Path> RateUsFontPackages::GetResourcePath(const std::string& id) {
  _currentPackId.clear();
  const auto path = _resources.IsResourceCached(id) ? _resources.GetResourcePath(id) : std::nullopt;
  if (!path || !IsReadable(id, *path)) return std::nullopt;
  _currentPackId = id;
  return path;
}

void RateUsFontPackages::Download(const std::string& id, std::function<void()> onDone) {
  const auto onDownloaded = _scope.WhileAlive([this, id, onDone = std::move(onDone)](const base::Path& path) {
    if (IsReadable(id, path)) onDone();
  });
  const auto onFailed = [id] {
    RateUsAnalytics::SendLocalizationFailed(id, Failure::download_error,
                                            "Failed to download RateUs font file " + id);
  };
  _resources.GetResourcePathAsync(
      id, {.OnSuccess = onDownloaded, .OnFailed = onFailed, .OnRetrySuccess = onDownloaded});
}

bool RateUsFontPackages::IsReadable(const std::string& id, const base::Path& path) {
  const auto pack = ui::Pack::Mount(_engine, path);
  if (pack && pack->FirstRecord<ui::FontFile>()) return true;
  RateUsAnalytics::SendLocalizationFailed(path.string(), Failure::read_exception,
                                          "Failed to read RateUs font file from " + path.string());
  _resources.InvalidateResource(id);
  return false;
}

RateUsFontsController::RateUsFontsController(engine::Engine& engine, ui::LocalizationController& localization,
                                             const ui::FontsControllerSettings& settings,
                                             content::ResourcesProvider& resources)
    : _localization(localization),
      _settings(settings),
      _packages(engine, resources),
      _fonts(engine, localization, settings, &_packages) {
  _fonts.Initialize();
}

bool RateUsFontsController::IsFontReady() const {
  return std::ranges::any_of(_settings.Fonts, [this](const ui::FontFileMeta& fontFile) {
    return fontFile.VgasLink == _packages.CurrentPackId() &&
           std::ranges::count(base::Split(fontFile.Languages, ' '), _localization.GetActual()) > 0;
  });
}

}  // namespace rating
