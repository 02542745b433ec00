// Provides the avatars that leaderboards show, see player_avatars.h.
#pragma once

#include <set>

#include "features/avatars/avatars_controller.h"
#include "features/avatars/host/avatars_config_provider.h"
#include "features/avatars/player_avatars.h"
#include "features/avatars/rules/avatar_weights.h"

namespace avatars {

class AvatarsProvider final : public IAvatarsProvider, public base::Tracked {
 public:
  // Other players' avatars are taken from the catalogue as it is now. Later updates don't change them.
  AvatarsProvider(AvatarsController& avatars, AvatarsCostType costType);

  const engine::Template& TournamentAvatarTemplate() const override { return _template; }
  engine::PictureRequest GetSprite(std::string_view userName, bool isPlayer,
                                   std::int64_t tournamentId) override;
  void UnloadUnusedAvatars() override { _usedSprites.clear(); }

 private:
  // Returns a callback that stores the picture, so that it stays in memory, and then calls `callback`.
  engine::PictureCallback StorePictureThenCall(engine::PictureCallback callback);

  AvatarsController& _avatars;
  AvatarWeights _otherPlayersAvatars;
  engine::Template _template{"layouts/avatars/player_avatar"};
  std::set<engine::SharedPicture> _usedSprites;
};

}  // namespace avatars
