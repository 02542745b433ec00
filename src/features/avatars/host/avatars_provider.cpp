#include "features/avatars/host/avatars_provider.h"

namespace avatars {

AvatarsProvider::AvatarsProvider(AvatarsController& avatars, AvatarsCostType costType)
    : _avatars(avatars),
      _otherPlayersAvatars(avatars.GetBasicAvatarsInfo(), static_cast<std::uint32_t>(costType)) {}

engine::PictureRequest AvatarsProvider::GetSprite(std::string_view userName, bool isPlayer,
                                                  std::int64_t tournamentId) {
  const base::Ref self(this);
  if (isPlayer)
    return [self](engine::PictureCallback callback) { return self->RequestOwnAvatar(std::move(callback)); };
  const AvatarId otherPlayersAvatar = _otherPlayersAvatars.GetPlayerAvatar(userName, tournamentId);
  return [self, otherPlayersAvatar](engine::PictureCallback callback) {
    return self->RequestAvatar(otherPlayersAvatar, std::move(callback));
  };
}

base::Subscription AvatarsProvider::RequestOwnAvatar(engine::PictureCallback callback) {
  const engine::PictureCallback onPictureLoaded = StorePictureThenCall(std::move(callback));
  return _avatars.GetUserAvatar([onPictureLoaded](AvatarId, AvatarType, engine::SharedPicture picture) {
    onPictureLoaded(std::move(picture));
  });
}

base::Subscription AvatarsProvider::RequestAvatar(AvatarId id, engine::PictureCallback callback) {
  const engine::PictureRequest requestPicture = _avatars.GetAvatar(id, AvatarType::Basic);
  return requestPicture(StorePictureThenCall(std::move(callback)));
}

engine::PictureCallback AvatarsProvider::StorePictureThenCall(engine::PictureCallback callback) {
  return [self = base::Ref(this), callback = std::move(callback)](const engine::SharedPicture& picture) {
    if (self && picture) self->_usedSprites.insert(picture);
    callback(picture);
  };
}

}  // namespace avatars
