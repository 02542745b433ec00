/*
 * Tracks for each type of pack whether it is downloaded and whether it is valid, and keeps the
 * loaded assets of an event. SetPackageDownloaded and AllowValidation both lead to Validate, which
 * does nothing until validation is allowed. LoadPack then chooses the check for the type and
 * returns an error text, or std::nullopt on success. The checks for banner, resources and texts
 * also fill _assets, which UnloadAssets finally hands to the caller.
 */
#include "features/seasons/content/packages_validation.h"

#include <algorithm>

#include "engine/device/device.h"
#include "engine/engine.h"
#include "features/seasons/content/pack_store.h"
#include "features/seasons/host.h"
#include "features/seasons/presentation.h"
#include "features/seasons/rules/event_initialization_data.h"
#include "features/seasons/rules/live_ops_analytics.h"

namespace seasons {

using enum LiveOpsResourceType;
using Validation = LiveOpsEventPackagesValidationManager;

namespace {
// The order in which AllowValidation checks waiting packs and GetAllowedToUpdatePacks lists them,
// with the banner first.
constexpr LiveOpsResourceType ValidationOrder[]{Banner, ResourcePack, Localization, LevelsPack};

// Loads the pack's colours, which its layouts need. Returns true if they are valid or if there are none.
bool LoadPackColours(ui::Pack& pack) {
  return !pack.Has("themes/colours") || pack.AddColours();
}
}  // namespace

Validation::LiveOpsEventPackagesValidationManager(const LiveOpsEventConfig& config,
                                                  LiveOpsEventInitializationData& services, Handlers handlers)
    : _config(config), _services(services), _handlers(std::move(handlers)) {
  // An internal banner comes out of the resource pack, so there is no separate pack to wait for.
  // Without these flags, the checks over all packs would never succeed.
  if (_isInternalBanner) GetPackState(Banner) = {.IsDownloaded = true, .IsValid = true};
}

bool Validation::IsPackagesDownloadedAll() const {
  return std::ranges::all_of(_packs, &PackState::IsDownloaded);
}

bool Validation::IsPackagesValidAll() const {
  return std::ranges::all_of(_packs, &PackState::IsValid);
}

bool Validation::CanShowBanner() const {
  // The internal banner has its layout in the resource pack, and the texts are in the localization
  // pack, so both must be valid.
  return _isInternalBanner ? IsPackageValid(ResourcePack) && IsPackageValid(Localization)
                           : IsPackageValid(Banner);
}

std::vector<PackId> Validation::GetAllowedToUpdatePacks() const {
  std::vector<PackId> packs;
  // Takes every type that isn't valid yet and has a pack in the config, including those that are
  // downloaded but still unchecked.
  for (const LiveOpsResourceType type : ValidationOrder)
    if (!IsPackageValid(type) && _config.GetPack(type)) packs.push_back(_config.GetPackId(type));
  return packs;
}

void Validation::SetPackageDownloaded(LiveOpsResourceType type) {
  if (IsPackageDownloaded(type)) return;
  GetPackState(type).IsDownloaded = true;
  // If validation isn't allowed yet, this does nothing, and the flag set above lets
  // AllowValidation check the pack later.
  Validate(type);
}

void Validation::AllowValidation() {
  _isValidationAllowed = true;
  for (const LiveOpsResourceType type : ValidationOrder)
    if (IsPackageDownloaded(type) && !IsPackageValid(type)) Validate(type);
}

EventAssets Validation::UnloadAssets() {
  _isValidationAllowed = false;
  // Leaves an empty set behind, so the caller becomes the owner of the references held here.
  return std::exchange(_assets, {});
}

// Checks a pack. Deletes an invalid one, so that it is downloaded again.
void Validation::Validate(LiveOpsResourceType type) {
  if (!_isValidationAllowed || !_config.GetPack(type)) return;
  if (const auto error = LoadPack(type)) {
    LiveOpsAnalytics::ReportValidationError({_config.analytics_id, _config.id}, FailReason::content, *error);
    return _services.Packs.RemoveFromCache(_config.GetPackId(type));
  }
  // Set before the handler runs, so that a handler asking IsPackagesValidAll or CanShowBanner
  // already sees this pack as valid.
  GetPackState(type).IsValid = true;
  _handlers.OnValidated(type);
}

Validation::Error Validation::LoadPack(LiveOpsResourceType type) {
  switch (type) {
    case Banner:
      return LoadBanner();
    case ResourcePack:
      return LoadResources();
    case Localization:
      return LoadLocalization();
    case LevelsPack:
      return LoadLevels();
  }
  return std::nullopt;
}

Validation::Error Validation::LoadBanner() {
  const auto pack = _services.Packs.LoadResource(_config.GetPackId(Banner));
  // The order matters: the colours must be loaded before the layout that needs them, and
  // TrySetBanner comes last because it changes _assets.
  const bool isValid = pack && LoadPackColours(*pack) && pack->Texts() && TrySetBanner(pack);
  if (isValid) return std::nullopt;
  const std::string bannerType = _services.AppState.GetBannerType();
  // A banner type "wide" gives "wrong_banner_type_wide".
  return bannerType.empty() ? "wrong_banner" : "wrong_banner_type_" + bannerType;
}

Validation::Error Validation::LoadResources() {
  const auto pack = _services.Packs.LoadResource(_config.GetPackId(ResourcePack));
  auto bundle = pack && LoadPackColours(*pack) ? pack->FirstRecord<LiveOpsBundleData>() : std::nullopt;
  // Check all layouts now, so that no screen can fail while it is being opened.
  const bool areScreensValid = bundle && pack->Windows() && pack->AreLayoutsValid();
  if (!areScreensValid) return "wrong_resources";
  // Tried only after all other checks, so a pack that fails them leaves no banner in _assets. The
  // assignments below can rely on a completely checked pack.
  const bool isBannerValid = !_isInternalBanner || TrySetBanner(pack);
  if (!isBannerValid) return "wrong_resources";
  _assets.ResourcePack = pack;
  _assets.BundleData = std::move(bundle);
  return std::nullopt;
}

Validation::Error Validation::LoadLocalization() {
  const auto pack = _services.Packs.LoadResource(_config.GetPackId(Localization));
  if (!pack || !pack->Texts()) return "wrong_localization";
  _assets.LocalizationPack = pack;
  return std::nullopt;
}

Validation::Error Validation::LoadLevels() {
  // The handler does the reading and checking. Its own error, such as "LiveOpsSequence_parsing",
  // is passed on, and the general one is used only if it gave none.
  const LevelPackCheck check = _handlers.ValidateLevels();
  if (!check.Sequence) return check.Error.empty() ? "wrong_levels_sequence_null" : check.Error;
  // Runs before Validate marks the pack as valid and calls OnValidated, so the levels are
  // delivered first. The sequence belongs to the local `check`, which ends with this method.
  _handlers.OnLevelsValidated(*check.Sequence);
  return std::nullopt;
}

bool Validation::TrySetBanner(const std::shared_ptr<ui::Pack>& pack) {
  const auto bannerData = pack->FirstRecord<LiveOpsBannerData>();
  if (!bannerData) return false;
  const bool isTablet = _services.Packs.Engine().GetDevice().Profile().isTablet;
  const engine::Template& bannerLayout = bannerData->GetBannerPath(isTablet);
  // Nothing is stored until the layout is accepted, so a failed attempt keeps the previous banner
  // assets unchanged.
  if (!_services.Presentation.IsBannerView(*pack, bannerLayout.Layout())) return false;
  _assets.BannerPack = pack;
  _assets.BannerVc = bannerLayout;
  return true;
}

}  // namespace seasons
