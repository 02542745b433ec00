// An avatar in a row of a leaderboard, see player_avatars.h.
#pragma once

#include "features/avatars/player_avatars.h"
#include "features/avatars/screens/avatars_sprite_container.h"

namespace avatars {

class SudokuPlayerAvatarView final : public PlayerAvatarView {
 public:
  void Describe(engine::Fields& fields) override { fields("picture", _spriteContainer); }
  void OnDisable() override;
  void Show(const engine::PictureRequest& request) override;
  void SetAvatar(engine::SharedPicture picture) override;

 private:
  void SetPicture(const engine::SharedPicture& picture);

  // Set through the "picture" field that Describe declares. Show needs it to be set.
  base::Ref<AvatarsSpriteContainer> _spriteContainer;
  // Keeps the running request active. Assigning an empty subscription cancels it, so that a late
  // picture can't replace a newer one.
  base::Subscription _pictureRequest;
};

}  // namespace avatars
