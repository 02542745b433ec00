/*
 * Creates the parts of the avatars feature and forwards calls from the rest of the game to them.
 * All parts live in one object that Init creates only if the feature is enabled, so a null
 * `_parts` means that avatars are disabled. Calls for one type of avatar go to the controller of
 * this type, which can be missing even if the feature is enabled. Reward screens are taken one at
 * a time from the data store, marked as shown, and then saved.
 */
#include "features/avatars/avatars_controller.h"

#include "core/scene/tasks.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/avatars/avatars_settings.h"
#include "features/avatars/host.h"
#include "features/avatars/screens/avatars_localization_controller.h"
#include "features/avatars/screens/avatars_reward_screen.h"
#include "features/avatars/sync/avatars_sync_controller.h"
#include "features/avatars/sync/type_controllers.h"
#include "ui/texts/localization_controller.h"
#include "ui/windows/windows_manager.h"

namespace avatars {

using core::ProjectContext;

namespace {
// Doesn't save, so callers must do this afterwards. Clearing the flag is what takes the avatar out
// of the queue of pending rewards.
void MarkRewardShown(AvatarBasicModel& avatar) {
  avatar.Set(AvatarFlags::NeedShowReward, false);
  avatar.UpdateLastWidgetProgress();
}
}  // namespace

// The order of the members matters: they are initialised from top to bottom, and many use earlier
// ones. For example, `sync` needs `store`, `profile` and `claim`. A part must stay below
// everything that it uses.
struct AvatarsController::Parts {
  AvatarsControllerSetup setup;
  AvatarsSettings settings;
  // Lets `profile` and `sync` claim avatars through the controller, although they are created
  // before the controllers of the individual types.
  ClaimAvatar claim;

  AvatarsDataController store{setup.Folders.OpsSaveDirectory()};
  AvatarsBackendController backend{setup.Backend, store, settings.TimeoutConfig};
  AvatarsUserProfileController profile{backend.Profile, store, claim};
  AvatarsSyncController sync{store, profile, claim};
  AvatarsLocalizationController texts{setup.Backend.localization};
  content::VDCSContentProvider content{
      {setup.Engine, setup.Backend.application, setup.Backend.network, setup.Folders},
      core::FileDataType::OpsContent,
      AvatarsConstants::PackageShortName};
  content::PictureLoader pictures{
      content,
      {settings.TimeoutPackage, setup.Engine.Settings().assetsFolder / AvatarsConstants::PackageShortName}};

  // One set of services that the controllers of all three types share.
  AvatarsControllerBase::Services typeServices{
      {backend, store, setup.Folders.OpsResources()}, profile, pictures};
  AvatarsGeneralController general{typeServices};
  // These two are empty until Init creates them, and stay empty if their mode is turned off.
  std::optional<AvatarsBasicController> basic{};
  std::optional<AvatarsSpecialController> special{};
  // Declared last and therefore destroyed first, before the parts that its tasks use.
  core::Tasks tasks{setup.Engine};
};

AvatarsController::AvatarsController() = default;
// Must be defined here, where Parts is complete, because std::unique_ptr needs the full type to
// delete it.
AvatarsController::~AvatarsController() = default;

AvatarsController& AvatarsController::Instance() {
  return ProjectContext::Get<AvatarsController>();
}

void AvatarsController::Init(const AvatarsControllerSetup& setup, AvatarsSettings settings) {
  const int defaultValue = setup.IsEnabledDefaultValue ? 1 : 0;
  const bool isEnabled =
      setup.ConfigController.GetConfigValue(AvatarsConstants::EnableKey, defaultValue) == 1;
  if (!isEnabled) return;
  // The bound `this` stays valid, because the controller owns the parts that call it.
  _parts = std::make_unique<Parts>(setup, std::move(settings),
                                   std::bind_front(&AvatarsController::ClaimAvatarInternal, this));
  // The two controllers can't be created before `_parts` is assigned, because Settings() reads
  // from it and would throw.
  if (setup.Modes.Basic) _parts->basic.emplace(_parts->typeServices, Settings().DefaultCatalog);
  if (setup.Modes.Special) _parts->special.emplace(_parts->typeServices, setup.Backend.localization);
  // The avatars of the user are requested only once the user is known, while the rest of Init
  // doesn't wait for this.
  _parts->tasks.Start(
      content::CallWhenUserIsKnown(setup.Backend.application, [this] { _parts->profile.GetUserAvatars(); }));
  DataController().SetModuleVersion(AvatarsConstants::Version);
  // Comes after the basic controller was created; before that, it would do nothing.
  PreloadBasicAvatars();
}

// --- parts

AvatarsBasicController* AvatarsController::Basic() const {
  // Checks both levels: the feature may be disabled, or only this type.
  return _parts && _parts->basic ? &*_parts->basic : nullptr;
}
AvatarsSpecialController* AvatarsController::Special() const {
  return _parts && _parts->special ? &*_parts->special : nullptr;
}
AvatarsControllerBase* AvatarsController::GetAvatarsController(AvatarType type) const {
  if (type == AvatarType::Basic) return Basic();
  if (type == AvatarType::Special) return Special();
  // The general controller exists whenever the feature is enabled. AvatarType::None has no
  // controller and gives null.
  return _parts && type == AvatarType::General ? &_parts->general : nullptr;
}
AvatarsController::Parts& AvatarsController::GetParts() const {
  if (!_parts) throw std::logic_error("avatars are disabled");
  return *_parts;
}
const AvatarsControllerSetup& AvatarsController::Setup() const {
  return GetParts().setup;
}
const AvatarsSettings& AvatarsController::Settings() const {
  return GetParts().settings;
}
AvatarsDataController& AvatarsController::DataController() const {
  return GetParts().store;
}
AvatarsBackendController& AvatarsController::BackendController() const {
  return GetParts().backend;
}
AvatarsSyncController& AvatarsController::SyncController() const {
  return GetParts().sync;
}
const AvatarsLocalizationController& AvatarsController::LocalizationController() const {
  return GetParts().texts;
}
void AvatarsController::PlayClick() const {
  Setup().AvatarsAdapter.SoundRequest(AvatarsSoundPlacements::click);
}

// --- pictures

engine::PictureRequest AvatarsController::GetAvatar(AvatarId id, AvatarType type) {
  // The returned function may be called much later, so it holds a reference that becomes null when
  // the controller is destroyed. The type's controller is also looked up only then.
  return [self = base::Ref(this), id, type](engine::PictureCallback callback) {
    auto* avatarsOfType = self ? self->GetAvatarsController(type) : nullptr;
    if (avatarsOfType) return avatarsOfType->GetAvatar(id, std::move(callback));
    const engine::SharedPicture noPicture;
    // Without a controller, the callback is still called, immediately and with a null picture, so
    // that the caller gets an answer. The empty subscription has nothing to cancel.
    callback(noPicture);
    return base::Subscription();
  };
}

base::Subscription AvatarsController::GetUserAvatar(UserAvatarCallback callback) {
  const AvatarModel* selectedAvatar = IsEnabled() ? DataController().GetUserAvatarModel() : nullptr;
  // Without a selected avatar, the default model is used. Its type has no controller, so GetAvatar
  // answers immediately with a null picture.
  const AvatarModel userAvatar = selectedAvatar ? *selectedAvatar : AvatarModel{};
  const engine::PictureRequest requestPicture = GetAvatar(userAvatar.Id, userAvatar.Type());
  // The id and type are bound as the first arguments, so a picture P arrives as callback(id, type,
  // P).
  return requestPicture(std::bind_front(std::move(callback), userAvatar.Id, userAvatar.Type()));
}

void AvatarsController::CacheAvatars(std::span<const AvatarId> ids, AvatarType type) {
  if (auto* controller = GetAvatarsController(type)) controller->CacheAvatars(ids);
}

void AvatarsController::PreloadBasicAvatars() {
  if (Basic()) Basic()->PreloadAvatars(Settings().PreloadedBasicAvatarsCount);
}

// --- progress and selection

bool AvatarsController::SetUserAvatar(AvatarId id, AvatarType type) {
  // IsEnabled must be tested first, because DataController throws if avatars are disabled.
  return IsEnabled() && DataController().SetUserAvatar(id, type);
}

std::vector<BasicAvatarInfo> AvatarsController::GetBasicAvatarsInfo() const {
  return Basic() ? Basic()->GetInfo() : std::vector<BasicAvatarInfo>();
}

void AvatarsController::AddBasicAvatarProgress(RuleAmounts progress) {
  if (Basic()) Basic()->AddProgress(std::move(progress));
}

void AvatarsController::MigrateBasicAvatars(std::span<const AvatarBasicMigrationModel> old) {
  if (Basic()) Basic()->MigrateAvatars(old);
}

void AvatarsController::ClaimSpecialAvatars(std::span<const AvatarId> ids, std::string_view source) {
  if (Special()) Special()->ClaimAvatars(ids, source);
}

std::optional<AvatarModel> AvatarsController::ClaimAvatarInternal(AvatarType type,
                                                                  const ClaimAvatarModel& claim) {
  // `profile` and `sync` reach this function through `claim`. If the type isn't enabled, they get
  // std::nullopt, as if nothing had been claimed.
  auto* controller = GetAvatarsController(type);
  return controller ? controller->ClaimAvatarInternal(claim) : std::nullopt;
}

// --- reward screens

bool AvatarsController::TryOpenRewardScreen(std::string placement,
                                            std::optional<AvatarsRewardScreenGradientColors> gradientColors,
                                            bool fromMainScreen, ui::WindowTransition transition) {
  // Also guarantees that Setup and DataController don't throw below, because the basic controller
  // exists only inside the parts.
  if (!IsBasicEnabled()) return false;
  ui::WindowsManager* windows = Setup().AvatarsAdapter.GetWindowsManager();
  AvatarBasicModel* reward = DataController().GetRewardScreenModel(fromMainScreen);
  if (!windows || !reward) return false;
  AvatarsRewardScreenData screenData{.Model = *reward,
                                     .GradientColors = gradientColors,
                                     .Placement = std::move(placement),
                                     .FromMainScreen = fromMainScreen};
  constexpr bool isPopup = false;
  const auto* screen =
      windows->Open<AvatarsRewardScreenVc>(std::move(screenData), isPopup, std::move(transition));
  // The reward is marked only after the screen has opened. If opening fails, it stays pending, and
  // a later call can try again.
  if (!screen) return false;
  MarkRewardShown(*reward);
  DataController().Save();
  return true;
}

void AvatarsController::ResetRewardScreenQueue() {
  if (!IsBasicEnabled()) return;
  constexpr bool evenIfProgressBarIsNotYetFull = true;
  bool hasSkippedRewards = false;
  // Ends because each pass clears the flag of the avatar it has found, so the next call returns
  // another one or null. Three pending rewards take three passes, but only one save.
  while (AvatarBasicModel* pendingReward =
             DataController().GetRewardScreenModel(evenIfProgressBarIsNotYetFull)) {
    MarkRewardShown(*pendingReward);
    hasSkippedRewards = true;
  }
  // Nothing is written if there was nothing to skip.
  if (hasSkippedRewards) DataController().Save();
}

}  // namespace avatars
