// A row of a leaderboard with place, avatar, name and score.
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

// How a leaderboard marks the places that win the trophy `type`: with a picture behind the place number, and
// with the number's colour.
struct RankInfo {
  TrophyType type = TrophyType::None;
  engine::Asset<engine::Picture> sprite;
  base::Colour color;  // colour of the place number

  void Describe(engine::Fields& fields);
};

// Settings shared by all rows of a leaderboard.
struct PlayerEntryConfig {
  // Returns the RankInfo for a place, or null if this place wins no trophy. `rank` is the place, counted from
  // 0. If the trophy has no RankInfo, returns that of the next lower trophy.
  const RankInfo* FindRankInfo(int rank) const;

  std::vector<Trophy> Trophies;
  std::span<const RankInfo> RanksInfo;  // belongs to the LeaderboardView
  IPlayerAvatarController* AvatarController = nullptr;
  bool PlayerHasName = false;  // if false, the player's row says "You"
  bool UsesSpecialIcon = false;
};

class LeaderboardPlayerEntryView final : public engine::Component {
 public:
  static constexpr int HighlightedEntriesCount = 3;

  // Fields:
  //
  //   rankImage, rank, username, score, highlight, divider
  //   shadow: visible while the row is lifted out of the list
  //   specialIcon: optional
  //   avatarSize, avatarPadding
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnRectChanged() override { TruncateName(); }

  void Show(const PlayerEntryConfig& config, const LeaderboardUserData& user,
            const ui::LeaderboardRow& rankedRow, bool isFloating);
  void Release();  // call this when the row has left the visible part of the list

 private:
  void ShowRank(const PlayerEntryConfig& config, const ui::LeaderboardRow& rankedRow);
  void ShowMetal(const PlayerEntryConfig& config, const ui::LeaderboardRow& rankedRow);
  void ShowAvatar(const PlayerEntryConfig& config, const LeaderboardUserData& user);
  void ShowNameAndScore(const PlayerEntryConfig& config, const LeaderboardUserData& user,
                        const ui::LeaderboardRow& rankedRow);
  void CreateAvatarView(const IPlayerAvatarController& avatarController);
  void UpdateNameMargins(const PlayerEntryConfig& config);
  float PlaceSpecialIcon(bool isVisible, float scoreWidth);
  void TruncateName();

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

  struct Margins {
    float Left = 0;
    float Right = 0;
  };
  Margins _nameMargins;  // as defined in the layout
  std::string _name;
  base::Ref<avatars::PlayerAvatarView> _avatar;
  std::optional<std::pair<std::string, bool>> _shownAvatarUser;
};

}  // namespace tournaments
