#include "features/tournaments/screens/player_entry_view.h"

#include <algorithm>

#include "engine/scene/node.h"
#include "features/tournaments/screens/texts.h"
#include "features/tournaments/screens/theme_keys.h"
#include "ui/texts/localization_controller.h"
#include "ui/texts/plain_text.h"
#include "ui/texts/short_number.h"

namespace tournaments {

namespace {

constexpr float SpecialIconPadding = 4;

bool IsHighlighted(const ui::LeaderboardRow& shown) {
  return shown.IsPlayer || shown.Place < LeaderboardPlayerEntryView::HighlightedEntriesCount;
}

base::Colour TextColourOf(const ui::LeaderboardRow& shown) {
  using enum TournamentsThemeColorsKey;
  return ColourOf(IsHighlighted(shown) ? tn_player_highlighted : tn_player);
}

}  // namespace

void RankInfo::Describe(engine::Fields& fields) {
  fields("type", type);
  fields("sprite", sprite);
  fields("color", color);
}

const RankInfo* PlayerEntryConfig::RankInfoOf(int rank) const {
  for (const Trophy& trophy : Trophies) {
    const auto look = std::ranges::find(RanksInfo, trophy.Type, &RankInfo::type);
    if (rank < trophy.MaxPlace && look != RanksInfo.end()) return &*look;
  }
  return nullptr;
}

void LeaderboardPlayerEntryView::Describe(engine::Fields& fields) {
  fields("rankImage", _rankImage);
  fields("rank", _rank);
  fields("username", _username);
  fields("score", _score);
  fields("highlight", _highlight);
  fields("divider", _divider);
  fields("shadow", _shadow);
  fields.Optional("specialIcon", _specialIcon);
  fields("avatarSize", _avatarSize);
  fields("avatarPadding", _avatarPadding);
}

void LeaderboardPlayerEntryView::Show(const PlayerEntryConfig& config, const LeaderboardUserData& user,
                                      const ui::LeaderboardRow& shown, bool isLifted) {
  if (!_nameInsets)
    _nameInsets = base::Vec2{_username->node().LowerLeftOffset().x, -_username->node().UpperRightOffset().x};
  node().SetName(shown.IsPlayer ? "row_player" : "row_" + std::to_string(shown.Place + 1));
  _highlight->SetActive(shown.IsPlayer);
  _shadow->SetActive(isLifted);
  _divider->SetActive(!shown.IsPlayer && !shown.IsAbovePlayer && !shown.IsLast);
  ShowRank(config, shown);
  ShowAvatar(config, user);

  for (const auto& text : {_username, _score}) {
    text->SetFontStyle(IsHighlighted(shown) ? ui::ProjectFontStyle::BodyBold
                                            : ui::ProjectFontStyle::BodyDefault);
    text->SetColour(TextColourOf(shown));
  }
  _score->SetText(ui::ToDisplayText(ui::FormatWithSeparators(shown.Score.value_or(user.Score))));
  _name = user.IsPlayer && !config.PlayerHasName
              ? ui::LocalizationController::Instance()->GetValueByKey("tournaments_leaderboards_you_pointer")
              : user.Name;
  MakeRoomForName(config);
  FitName();
}

void LeaderboardPlayerEntryView::ShowRank(const PlayerEntryConfig& config, const ui::LeaderboardRow& shown) {
  const RankInfo* rankInfo = config.RankInfoOf(shown.Place);
  _rankImage->SetEnabled(rankInfo != nullptr);
  if (rankInfo) _rankImage->SetPicture(rankInfo->sprite);
  _rank->SetFontStyle(rankInfo || shown.IsPlayer ? ui::ProjectFontStyle::SubheadlineBold
                                                 : ui::ProjectFontStyle::SubheadlineDefault);
  _rank->SetColour(rankInfo ? rankInfo->color : TextColourOf(shown));
  _rank->SetText(ui::ToDisplayText(std::to_string(shown.Place + 1)));
}

void LeaderboardPlayerEntryView::ShowAvatar(const PlayerEntryConfig& config,
                                            const LeaderboardUserData& user) {
  if (!config.AvatarController) return;
  if (!_avatar) {
    const engine::Template viewTemplate = config.AvatarController->AvatarViewTemplate();
    if (!viewTemplate.IsSet()) return;
    _avatar = viewTemplate.Make<avatars::PlayerAvatarView>(node());
    engine::Node& place = _avatar->node();
    place.SetAnchors({{0, 0.5f}, {0, 0.5f}});
    place.SetSize({_avatarSize, _avatarSize});
    place.SetPosition({_nameInsets->x + _avatarSize / 2, 0});
  }
  // While the score counts up, this runs in every frame. So load the avatar only if the user has changed.
  const std::pair wanted{user.Name, user.IsPlayer};
  if (std::exchange(_avatarOf, wanted) != wanted)
    _avatar->Show(config.AvatarController->LoadUserAvatar(user.Name, user.IsPlayer));
}

void LeaderboardPlayerEntryView::Release() {
  _avatarOf.reset();
}

void LeaderboardPlayerEntryView::MakeRoomForName(const PlayerEntryConfig& config) {
  float right = _score->PreferredWidth();
  if (_specialIcon) _specialIcon->SetActive(config.UsesSpecialIcon);
  if (_specialIcon && config.UsesSpecialIcon) {
    _specialIcon->SetX(_score->node().UpperRightOffset().x - right - SpecialIconPadding);
    right += _specialIcon->Size().x + SpecialIconPadding;
  }
  engine::Node& name = _username->node();
  name.SetLowerLeftOffset(
      {_nameInsets->x + (_avatar ? _avatarSize + _avatarPadding : 0), name.LowerLeftOffset().y});
  name.SetUpperRightOffset({-_nameInsets->y - right, name.UpperRightOffset().y});
}

void LeaderboardPlayerEntryView::FitName() {
  if (_name.empty()) return;
  const auto widthOf = [this](const std::string& text) {
    _username->SetText(NameForDisplay(text));
    return _username->PreferredWidth();
  };
  _username->SetText(NameForDisplay(GetTrunkedText(_name, "...", _username->node().Size().x, widthOf)));
}

}  // namespace tournaments
