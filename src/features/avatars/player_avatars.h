// Avatars for the rows of a leaderboard. The provider is in the container only while avatars are on.
//
//   auto& view = avatars.TournamentAvatarTemplate().Make<PlayerAvatarView>(row);   // once for each row
//   view.Show(avatars.GetSprite(entry.Name, entry.IsPlayer, tournament.Id));       // when it is filled
//   avatars.UnloadUnusedAvatars();                                                 // when the board closes
#pragma once

#include <cstdint>
#include <string_view>

#include "engine/draw/shared_picture.h"
#include "engine/scene/component.h"
#include "engine/scene/layout.h"

namespace avatars {

// 40 × 40 unless its node is given another size. It lets go of its picture when it is switched off.
class PlayerAvatarView : public engine::Component {
 public:
  // An empty disc until the picture has come. The answer to an earlier request never arrives.
  virtual void Show(const engine::PictureRequest& request) = 0;
  virtual void SetAvatar(engine::SharedPicture picture) = 0;  // none: the default avatar
};

class IAvatarsProvider {
 public:
  virtual ~IAvatarsProvider() = default;
  virtual const engine::Template& TournamentAvatarTemplate() const = 0;
  // The player's chosen avatar; for anybody else one that is the same throughout the tournament.
  virtual engine::PictureRequest GetSprite(std::string_view userName, bool isPlayer,
                                           std::int64_t tournamentId) = 0;
  // Until then every picture that was handed out stays in memory, so that scrolling loads nothing twice.
  virtual void UnloadUnusedAvatars() = 0;
};

}  // namespace avatars
