#include "features/avatars/host/player_avatar_view.h"

namespace avatars {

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
