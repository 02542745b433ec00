// The interface of the avatars feature. If the remote configuration value "avatars_enabled" isn't 1, most
// functions do nothing or return an empty value.
//
//   avatars.AddBasicAvatarProgress({{Wins, 1}});
//   holder.Load(avatars.GetAvatar(id, AvatarType::Basic));
#pragma once

#include <memory>
#include <optional>
#include <span>

#include "base/colour.h"
#include "base/ref.h"
#include "engine/draw/shared_picture.h"
#include "features/avatars/rules/avatar_terms.h"
#include "ui/windows/window.h"

namespace avatars {

class AvatarsBackendController;
class AvatarsBasicController;
class AvatarsControllerBase;
class AvatarsDataController;
class AvatarsLocalizationController;
class AvatarsSpecialController;
class AvatarsSyncController;
struct AvatarModel;
struct AvatarsControllerSetup;
struct AvatarsSettings;

struct AvatarsRewardScreenGradientColors {
  base::Colour TopColor, CenterColor, BottomColor;
};

class AvatarsController : public base::Tracked {
 public:
  AvatarsController();
  ~AvatarsController();
  static AvatarsController& Instance();  // from the service container

  void Init(const AvatarsControllerSetup& setup, AvatarsSettings settings);
  bool IsEnabled() const { return _parts != nullptr; }
  bool IsBasicEnabled() const { return Basic() != nullptr; }
  bool IsSpecialEnabled() const { return Special() != nullptr; }

  // --- pictures
  engine::PictureRequest GetAvatar(AvatarId id, AvatarType type);
  // Loads the picture of the player's avatar. For the default avatar, calls `callback` immediately with 0,
  // AvatarType::None and null.
  using UserAvatarCallback = std::function<void(AvatarId, AvatarType, engine::SharedPicture)>;
  [[nodiscard]] base::Subscription GetUserAvatar(UserAvatarCallback callback);
  void PreloadBasicAvatars();

  // --- earning and choosing
  bool SetUserAvatar(AvatarId id, AvatarType type);
  std::vector<BasicAvatarInfo> GetBasicAvatarsInfo() const;
  void AddBasicAvatarProgress(RuleAmounts progress);

  // --- reward screens
  //
  // Opens the reward screen for the next new avatar. Returns false if there is none or if the screen can't be
  // opened. Without `gradientColors`, the theme's colours are used.
  bool TryOpenRewardScreen(std::string placement,
                           std::optional<AvatarsRewardScreenGradientColors> gradientColors,
                           bool fromMainScreen, ui::WindowTransition transition);
  // Discards reward screens that haven't been shown yet. Their avatars stay unlocked.
  void ResetRewardScreenQueue();

  // --- for the screens of this feature
  AvatarsControllerBase* GetAvatarsController(AvatarType type) const;  // null if the type isn't enabled
  AvatarsSpecialController* Special() const;                           // null if not enabled
  // The following functions throw std::logic_error if avatars are disabled.
  const AvatarsControllerSetup& Setup() const;
  const AvatarsSettings& Settings() const;
  AvatarsDataController& DataController() const;
  const AvatarsLocalizationController& LocalizationController() const;
  void PlayClick() const;

  // --- Currently unused outside this class
  void CacheAvatars(std::span<const AvatarId> ids, AvatarType type);
  void MigrateBasicAvatars(std::span<const AvatarBasicMigrationModel> old);
  // `source` names the feature that grants the avatars, for analytics.
  void ClaimSpecialAvatar(AvatarId id, std::string_view source) { ClaimSpecialAvatars({&id, 1}, source); }
  void ClaimSpecialAvatars(std::span<const AvatarId> ids, std::string_view source);
  // Returns the avatar if the player didn't have it yet. Neither saves nor reports it.
  std::optional<AvatarModel> ClaimAvatarInternal(AvatarType type, const ClaimAvatarModel& claim);
  AvatarsBasicController* Basic() const;  // null if not enabled
  // These functions throw std::logic_error if avatars are disabled.
  AvatarsBackendController& BackendController() const;
  AvatarsSyncController& SyncController() const;

 private:
  struct Parts;
  Parts& GetParts() const;
  std::unique_ptr<Parts> _parts;
};

}  // namespace avatars
