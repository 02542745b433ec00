// Avatars for the rows of a leaderboard. The service container only contains an IAvatarsProvider if avatars
// are enabled.
//
//   auto& view = avatars.TournamentAvatarTemplate().Make<PlayerAvatarView>(row);  // once for each row
//   view.Show(avatars.GetSprite(entry.Name, entry.IsPlayer, tournament.Id));      // when the row is filled
//   avatars.UnloadUnusedAvatars();                                                // when the board closes
#pragma once

#include <cstdint>
#include <string_view>

#include "engine/draw/shared_picture.h"
#include "engine/scene/component.h"
#include "engine/scene/layout.h"

namespace avatars {

// Shows one avatar. Its size is 40 × 40 unless its node is resized. Disabling it releases the picture.
class PlayerAvatarView : public engine::Component {
 public:
  // Shows an empty circle until the picture has been loaded. A new request cancels the previous one.
  virtual void Show(const engine::PictureRequest& request) = 0;
  virtual void SetAvatar(engine::SharedPicture picture) = 0;  // null shows the default avatar
};

class IAvatarsProvider {
 public:
  virtual ~IAvatarsProvider() = default;
  virtual const engine::Template& TournamentAvatarTemplate() const = 0;
  // Returns the player's own avatar if `isPlayer` is true. For other players, the avatar depends on the name
  // and stays the same during a tournament.
  virtual engine::PictureRequest GetSprite(std::string_view userName, bool isPlayer,
                                           std::int64_t tournamentId) = 0;
  // Releases the pictures. Until this is called, all loaded pictures stay in memory, so that scrolling
  // doesn't load them again.
  virtual void UnloadUnusedAvatars() = 0;
};

}  // namespace avatars
