/*
 * Supplies picture requests for leaderboard rows, and keeps the loaded pictures in memory by
 * holding them in `_usedSprites`. GetSprite wraps the row's callback with StorePictureThenCall, so
 * a picture is stored before the row receives it.
 */
#include "features/avatars/host/avatars_provider.h"

namespace avatars {

AvatarsProvider::AvatarsProvider(AvatarsController& avatars, AvatarsCostType costType)
    : _avatars(avatars),
      _otherPlayersAvatars(avatars.GetBasicAvatarsInfo(), static_cast<std::uint32_t>(costType)) {}

engine::PictureRequest AvatarsProvider::GetSprite(std::string_view userName, bool isPlayer,
                                                  std::int64_t tournamentId) {
  const base::Ref self(this);
  if (isPlayer)
    return [self](engine::PictureCallback callback) {
      // The player's avatar is looked up when the request runs, not when GetSprite is called.
      const auto onLoaded = self->StorePictureThenCall(std::move(callback));
      return self->_avatars.GetUserAvatar([onLoaded](auto, auto, const auto& picture) { onLoaded(picture); });
    };
  // Another player's avatar is chosen right away, so the request doesn't have to keep `userName`,
  // which is only a view.
  const AvatarId avatar = _otherPlayersAvatars.GetPlayerAvatar(userName, tournamentId);
  return [self, requestPicture = _avatars.GetAvatar(avatar, AvatarType::Basic)](auto callback) {
    return requestPicture(self->StorePictureThenCall(std::move(callback)));
  };
}

engine::PictureCallback AvatarsProvider::StorePictureThenCall(engine::PictureCallback callback) {
  return [self = base::Ref(this), callback = std::move(callback)](const engine::SharedPicture& picture) {
    // The callback still runs if the provider is gone or the picture is null, but then nothing is
    // stored.
    if (self && picture) self->_usedSprites.insert(picture);
    callback(picture);
  };
}

}  // namespace avatars
