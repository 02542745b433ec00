// A row of a board: place, avatar, name and score.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/draw/image.h"
#include "features/avatars/player_avatars.h"
#include "features/tournaments/host.h"
#include "features/tournaments/rules/tournament_event.h"
#include "ui/lists/ranking_list.h"
#include "ui/texts/localized_text.h"

namespace tournaments {

// How the places that win a trophy look.
struct RankInfo {
  TrophyType type = TrophyType::None;
  engine::Asset<engine::Picture> sprite;
  base::Colour color;  // of the number on it

  void Describe(engine::Fields& fields);
};

// What the rows of a board share.
struct PlayerEntryConfig {
  // None for a place without a prize. A trophy without a look leaves its places to the next one.
  const RankInfo* RankInfoOf(int rank) const;

  std::vector<Trophy> Trophies;
  std::span<const RankInfo> RanksInfo;  // the page's
  IPlayerAvatarController* AvatarController = nullptr;
  bool PlayerHasName = false;  // else they are "You"
  bool UsesSpecialIcon = false;
};

class LeaderboardPlayerEntryView final : public engine::Component {
 public:
  static constexpr int HighlightedEntriesCount = 3;

  // rankImage, rank, username, score, highlight, divider, shadow (while it is lifted), specialIcon (may be
  // left out), avatarSize, avatarPadding
  void Describe(engine::Fields& fields) override;
  void OnRectChanged() override { FitName(); }

  void Show(const PlayerEntryConfig& config, const LeaderboardUserData& user, const ui::RankedRow& shown,
            bool isLifted);
  void Release();  // it has left the view

 private:
  void ShowRank(const PlayerEntryConfig& config, const ui::RankedRow& shown);
  void ShowAvatar(const PlayerEntryConfig& config, const LeaderboardUserData& user);
  void MakeRoomForName(const PlayerEntryConfig& config);
  void FitName();

  base::Ref<engine::Image> _rankImage;
  base::Ref<ui::LocalizedText> _rank;
  base::Ref<ui::LocalizedText> _username;
  base::Ref<ui::LocalizedText> _score;
  base::Ref<engine::Node> _highlight;
  base::Ref<engine::Node> _divider;
  base::Ref<engine::Node> _shadow;
  base::Ref<engine::Node> _specialIcon;
  float _avatarSize = 36;
  float _avatarPadding = 10;

  std::optional<base::Vec2> _nameInsets;  // left and right, as designed
  std::string _name;
  base::Ref<avatars::PlayerAvatarView> _avatar;
  std::optional<std::pair<std::string, bool>> _avatarOf;
};

}  // namespace tournaments
