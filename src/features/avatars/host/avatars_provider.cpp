#include "features/avatars/host/avatars_provider.h"

namespace avatars {

AvatarsProvider::AvatarsProvider(AvatarsController& avatars, AvatarsCostType costType)
    : _avatars(avatars), _weights(avatars.GetBasicAvatarsInfo(), static_cast<std::uint32_t>(costType)) {}

engine::PictureRequest AvatarsProvider::GetSprite(std::string_view userName, bool isPlayer,
                                                  std::int64_t tournamentId) {
  if (isPlayer)
    return [self = base::Ref(this)](engine::PictureCallback callback) {
      const auto onLoaded = [passOn = self->StoreAndPassOn(std::move(callback))](
                                AvatarId, AvatarType, const auto& picture) { passOn(picture); };
      return self->_avatars.GetUserAvatar(onLoaded);
    };
  const AvatarId otherPlayersAvatar = _weights.GetPlayerAvatar(userName, tournamentId);
  return [self = base::Ref(this), otherPlayersAvatar](engine::PictureCallback callback) {
    const engine::PictureRequest requestPicture =
        self->_avatars.GetAvatar(otherPlayersAvatar, AvatarType::Basic);
    return requestPicture(self->StoreAndPassOn(std::move(callback)));
  };
}

engine::PictureCallback AvatarsProvider::StoreAndPassOn(engine::PictureCallback callback) {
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

void SudokuPlayerAvatarView::SetPicture(const engine::SharedPicture& picture) {
  _spriteContainer->SetBackground(picture != nullptr);
  if (!picture) return _spriteContainer->RequestDefault();
  // Only capture a weak pointer. The container stores its last request and would otherwise keep the picture
  // in memory.
  const auto provideLoadedPicture = [weakPicture =
                                         std::weak_ptr(picture)](const engine::PictureCallback& showPicture) {
    showPicture(weakPicture.lock());
    base::Subscription nothingToCancel;
    return nothingToCancel;
  };
  _spriteContainer->Load(provideLoadedPicture);
}

}  // namespace avatars
