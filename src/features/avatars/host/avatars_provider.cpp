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

void SudokuPlayerAvatarView::OnDisable() {
  _pictureRequest = {};
  if (_spriteContainer && !node().IsDestroyed()) _spriteContainer->ShowDefault();
}

void SudokuPlayerAvatarView::Show(const engine::PictureRequest& request) {
  _spriteContainer->Clear();
  _spriteContainer->SetBackground(true);
  _pictureRequest = request([this](const engine::SharedPicture& picture) { SetPicture(picture); });
}

void SudokuPlayerAvatarView::SetAvatar(engine::SharedPicture picture) {
  _pictureRequest = {};
  SetPicture(picture);
}

// Returns a request for a picture that has already been loaded. It only captures a weak pointer.
// AvatarsSpriteContainer stores its last request, which would otherwise keep the picture in memory.
static engine::PictureRequest RequestLoadedPicture(const engine::SharedPicture& picture) {
  return [weakPicture = std::weak_ptr(picture)](const engine::PictureCallback& showPicture) {
    showPicture(weakPicture.lock());
    base::Subscription nothingToCancel;
    return nothingToCancel;
  };
}

void SudokuPlayerAvatarView::SetPicture(const engine::SharedPicture& picture) {
  _spriteContainer->SetBackground(picture != nullptr);
  if (!picture) return _spriteContainer->RequestDefault();
  _spriteContainer->Load(RequestLoadedPicture(picture));
}

}  // namespace avatars
