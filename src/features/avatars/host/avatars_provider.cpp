#include "features/avatars/host/avatars_provider.h"

namespace avatars {

AvatarsProvider::AvatarsProvider(AvatarsController& avatars, AvatarsCostType costType)
    : _avatars(avatars), _weights(avatars.GetBasicAvatarsInfo(), static_cast<std::uint32_t>(costType)) {}

engine::PictureRequest AvatarsProvider::GetSprite(std::string_view userName, bool isPlayer,
                                                  std::int64_t tournamentId) {
  const AvatarId id = isPlayer ? DefaultAvatarId : _weights.GetPlayerAvatar(userName, tournamentId);
  return [self = base::Ref(this), isPlayer, id](engine::PictureCallback callback) {
    const auto onLoaded = [self, callback](const engine::SharedPicture& picture) {
      if (self && picture) self->_usedSprites.insert(picture);
      callback(picture);
    };
    if (!isPlayer) {
      const engine::PictureRequest requestPicture = self->_avatars.GetAvatar(id, AvatarType::Basic);
      return requestPicture(onLoaded);
    }
    return self->_avatars.GetUserAvatar(
        [onLoaded](AvatarId, AvatarType, const auto& picture) { onLoaded(picture); });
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
  const auto showAgain = [weakPicture = std::weak_ptr(picture)](const engine::PictureCallback& show) {
    show(weakPicture.lock());
    return base::Subscription();
  };
  _spriteContainer->Load(showAgain);
}

}  // namespace avatars
