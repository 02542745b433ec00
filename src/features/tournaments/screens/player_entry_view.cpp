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

bool IsHighlighted(const ui::LeaderboardRow& rankedRow) {
  return rankedRow.IsPlayer || rankedRow.Place < LeaderboardPlayerEntryView::HighlightedEntriesCount;
}

base::Colour GetTextColour(const ui::LeaderboardRow& rankedRow) {
  using enum TournamentsThemeColorsKey;
  return GetThemeColour(IsHighlighted(rankedRow) ? tn_player_highlighted : tn_player);
}

}  // namespace

void RankInfo::Describe(engine::Fields& fields) {
  fields("type", type);
  fields("sprite", sprite);
  fields("color", color);
}

const RankInfo* PlayerEntryConfig::FindRankInfo(int rank) const {
  for (const Trophy& trophy : Trophies) {
    const auto rankInfo = std::ranges::find(RanksInfo, trophy.Type, &RankInfo::type);
    if (rank < trophy.MaxPlace && rankInfo != RanksInfo.end()) return &*rankInfo;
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

void LeaderboardPlayerEntryView::OnCreate() {
  const engine::Node& name = _username->node();
  _nameMargins = {.Left = name.LowerLeftOffset().x, .Right = -name.UpperRightOffset().x};
}

void LeaderboardPlayerEntryView::Show(const PlayerEntryConfig& config, const LeaderboardUserData& user,
                                      const ui::LeaderboardRow& rankedRow, bool isFloating) {
  node().SetName(rankedRow.IsPlayer ? "row_player" : "row_" + std::to_string(rankedRow.Place + 1));
  _highlight->SetActive(rankedRow.IsPlayer);
  _shadow->SetActive(isFloating);
  _divider->SetActive(!rankedRow.IsPlayer && !rankedRow.IsAbovePlayer && !rankedRow.IsLast);
  ShowRank(config, rankedRow);
  ShowMetal(config, rankedRow);
  ShowAvatar(config, user);
  ShowNameAndScore(config, user, rankedRow);
}

void LeaderboardPlayerEntryView::ShowNameAndScore(const PlayerEntryConfig& config,
                                                  const LeaderboardUserData& user,
                                                  const ui::LeaderboardRow& rankedRow) {
  for (const auto& text : {_username, _score}) {
    text->SetFontStyle(IsHighlighted(rankedRow) ? ui::ProjectFontStyle::BodyBold
                                                : ui::ProjectFontStyle::BodyDefault);
    text->SetColour(GetTextColour(rankedRow));
  }
  _score->SetText(ui::ToDisplayText(ui::FormatWithSeparators(rankedRow.Score.value_or(user.Score))));
  const bool isNamelessPlayer = user.IsPlayer && !config.PlayerHasName;
  _name = isNamelessPlayer
              ? ui::LocalizationController::Instance()->GetValueByKey("tournaments_leaderboards_you_pointer")
              : user.Name;
  UpdateNameMargins(config);
  TruncateName();
}

void LeaderboardPlayerEntryView::ShowRank(const PlayerEntryConfig& config,
                                          const ui::LeaderboardRow& rankedRow) {
  const RankInfo* rankInfo = config.FindRankInfo(rankedRow.Place);
  _rankImage->SetEnabled(rankInfo != nullptr);
  if (rankInfo) _rankImage->SetPicture(rankInfo->sprite);
  _rank->SetFontStyle(rankInfo || rankedRow.IsPlayer ? ui::ProjectFontStyle::SubheadlineBold
                                                     : ui::ProjectFontStyle::SubheadlineDefault);
  _rank->SetColour(rankInfo ? rankInfo->color : GetTextColour(rankedRow));
  _rank->SetText(ui::ToDisplayText(rankedRow.Place + 1));
}

// Colours the row like the trophy of its place. The node "metals" isn't a field, because older versions of
// the game open the same packs. It is missing in older packs.
void LeaderboardPlayerEntryView::ShowMetal(const PlayerEntryConfig& config,
                                           const ui::LeaderboardRow& rankedRow) {
  const engine::Node* metals = node().Find("metals");
  if (!metals) return;
  const RankInfo* rankInfo = config.FindRankInfo(rankedRow.Place);
  const std::string_view trophy = base::NameOf(rankInfo ? rankInfo->type : TrophyType::None);
  for (engine::Node* metal : metals->Children()) {
    const bool isWon = metal->Name() == trophy;
    metal->SetActive(isWon);
    if (!isWon) continue;
    metal->Find("ground")->SetActive(!rankedRow.IsPlayer);
    metal->Find("ring")->SetActive(config.AvatarController != nullptr);
    _divider->SetActive(false);
  }
}

void LeaderboardPlayerEntryView::ShowAvatar(const PlayerEntryConfig& config,
                                            const LeaderboardUserData& user) {
  if (!config.AvatarController) return;
  if (!_avatar) CreateAvatarView(*config.AvatarController);
  if (!_avatar) return;
  // This function runs in every frame while the score counts up, so load the avatar only if the user has
  // changed.
  const std::pair avatarUser{user.Name, user.IsPlayer};
  if (_shownAvatarUser == avatarUser) return;
  _shownAvatarUser = avatarUser;
  _avatar->Show(config.AvatarController->LoadUserAvatar(user.Name, user.IsPlayer));
}

// Leaves the avatar null if the leaderboards shouldn't show avatars.
void LeaderboardPlayerEntryView::CreateAvatarView(const IPlayerAvatarController& avatarController) {
  const engine::Template viewTemplate = avatarController.AvatarViewTemplate();
  if (!viewTemplate.IsSet()) return;
  _avatar = viewTemplate.Make<avatars::PlayerAvatarView>(node());
  engine::Node& avatarNode = _avatar->node();
  avatarNode.SetAnchors({{0, 0.5f}, {0, 0.5f}});
  avatarNode.SetSize({_avatarSize, _avatarSize});
  avatarNode.SetPosition({_nameMargins.Left + _avatarSize / 2, 0});
}

void LeaderboardPlayerEntryView::Release() {
  _shownAvatarUser.reset();
}

void LeaderboardPlayerEntryView::UpdateNameMargins(const PlayerEntryConfig& config) {
  const float scoreWidth = _score->PreferredWidth();
  const float widthRightOfName = scoreWidth + PlaceSpecialIcon(config.UsesSpecialIcon, scoreWidth);
  const float avatarWidth = _avatar ? _avatarSize + _avatarPadding : 0;
  engine::Node& name = _username->node();
  name.SetLowerLeftOffset({_nameMargins.Left + avatarWidth, name.LowerLeftOffset().y});
  name.SetUpperRightOffset({-_nameMargins.Right - widthRightOfName, name.UpperRightOffset().y});
}

// Places the optional icon to the left of the score. Returns the width that it needs, which is 0 if it is
// hidden.
float LeaderboardPlayerEntryView::PlaceSpecialIcon(bool isVisible, float scoreWidth) {
  if (!_specialIcon) return 0;
  _specialIcon->SetActive(isVisible);
  if (!isVisible) return 0;
  _specialIcon->SetX(_score->node().UpperRightOffset().x - scoreWidth - SpecialIconPadding);
  return _specialIcon->Size().x + SpecialIconPadding;
}

void LeaderboardPlayerEntryView::TruncateName() {
  if (_name.empty()) return;
  const auto measureWidth = [this](const std::string& text) {
    _username->SetText(PrepareNameForDisplay(text));
    return _username->PreferredWidth();
  };
  const std::string fittingName = GetTrunkedText(_name, "...", _username->node().Size().x, measureWidth);
  _username->SetText(PrepareNameForDisplay(fittingName));
}

}  // namespace tournaments
