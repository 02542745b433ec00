// The avatars as the rest of the game sees them. Unless "avatars_enabled" is 1 it builds nothing, and every
// call answers with nothing; so does a call for a type that the game has not asked for.
//
//   avatars.AddBasicAvatarProgress({{Wins, 1}});
//   holder.Load(avatars.GetAvatar(id, AvatarType::Basic));
//
// A picture is given back by letting go of it.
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
  static AvatarsController& Instance();  // of the running game, for the screens

  void Init(const AvatarsControllerSetup& setup, AvatarsSettings settings);
  bool IsEnabled() const { return _parts != nullptr; }
  bool IsBasicEnabled() const { return Basic() != nullptr; }
  bool IsSpecialEnabled() const { return Special() != nullptr; }

  // --- pictures
  engine::PictureRequest GetAvatar(AvatarId id, AvatarType type);
  // Of the chosen avatar; for the default one at once with 0, None and no picture.
  using UserAvatarCallback = std::function<void(AvatarId, AvatarType, engine::SharedPicture)>;
  [[nodiscard]] base::Subscription GetUserAvatar(UserAvatarCallback callback);
  void CacheAvatars(std::span<const AvatarId> ids, AvatarType type);
  void PreloadBasicAvatars();

  // --- earning and choosing
  bool SetUserAvatar(AvatarId id, AvatarType type);
  std::vector<BasicAvatarInfo> GetBasicAvatarsInfo() const;
  void AddBasicAvatarProgress(RuleAmounts progress);
  void MigrateBasicAvatars(std::span<const AvatarBasicMigrationModel> old);
  // `source` tells analytics who gives it.
  void ClaimSpecialAvatar(AvatarId id, std::string_view source) { ClaimSpecialAvatars({&id, 1}, source); }
  void ClaimSpecialAvatars(std::span<const AvatarId> ids, std::string_view source);
  const AvatarModel* ClaimAvatarInternal(AvatarType type, const ClaimAvatarModel& claim);

  // --- rewards, one a call. Without colours the screen takes those of the theme.
  bool TryOpenRewardScreen(std::string placement,
                           std::optional<AvatarsRewardScreenGradientColors> gradientColors,
                           bool fromMainScreen, ui::WindowTransition transition);
  void ResetRewardScreenQueue();  // the avatars stay unlocked

  // --- the parts; none while they don't exist
  AvatarsControllerBase* GetAvatarsController(AvatarType type) const;
  AvatarsBasicController* Basic() const;
  AvatarsSpecialController* Special() const;
  // Only when it is enabled.
  const AvatarsControllerSetup& Setup() const;
  const AvatarsSettings& Settings() const;
  AvatarsDataController& DataController() const;
  AvatarsBackendController& BackendController() const;
  AvatarsSyncController& SyncController() const;
  const AvatarsLocalizationController& LocalizationController() const;
  void PlayClick() const;

 private:
  struct Parts;
  std::unique_ptr<Parts> _parts;
};

}  // namespace avatars
