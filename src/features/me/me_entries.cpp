/*
 * Joins a fixed table of entries with the panes that features have registered, and produces the
 * elements from which the rows are made. For each entry, CreateElements() copies the pane of the
 * same type, attaches the menu action if it can run, and then sets a visibility condition where
 * one is needed. The closures that it creates refer to the services themselves, so they stay valid
 * after the MeEntries object is gone.
 */
#include "features/me/me_entries.h"

#include "core/settings/global_settings.h"
#include "menu/options/options_actions.h"
#include "platform/services/app_specific_ab_test_controller.h"

namespace me {

using menu::OptionsButtonActions;
using enum MeWindowElementType;

namespace {
constexpr int NoGroup = 0;

struct EntryDescription {
  MeWindowElementType type;
  std::string_view titleKey;
  std::string_view name;  // in analytics
  int group = NoGroup;    // entries without a group are big
  void (OptionsButtonActions::*action)() = nullptr;
  bool (*canRunAction)() = nullptr;  // by default, the action can always run
};

// Neighbours with the same group number form a block with lines between them, so 101 and 102,
// which are used once each, keep their rows apart. The order here only decides between entries
// that the configuration doesn't rank.
constexpr auto Descriptions = std::to_array<EntryDescription>({
    {Avatars, "um_avatars_title", "avatars"},
    {Awards, "awards_title", "awards"},
    {Statistics, "dc_nav_statistics", "statistics"},
    {Settings, "settings_tittle", "settings", 1},
    {HowToPlay, "common_howtoplay", "how_to_play", 1},
    {Rules, "common_rules", "rules", 1, &OptionsButtonActions::Rules, OptionsButtonActions::HasRules},
    {Help, "common_help", "help", 2, &OptionsButtonActions::Help},
    {NewMessages, "common_new_message", "my_tickets", 2, &OptionsButtonActions::NewMessage},
    {AboutGame, "common_about", "about", 2},
    {PrivacyPreferences, "common_privacy_preferences", "privacy_preferences", 2,
     &OptionsButtonActions::PrivacyPreferences},
    {PrivacyRights, "common_privacy_rights", "privacy_right", 2, &OptionsButtonActions::PrivacyRights},
    {MathPuzzle, "common_math_puzzle", "math_puzzle", 101, &OptionsButtonActions::MathPuzzle,
     OptionsButtonActions::HasMathPuzzle},
    {CrossPromo, "cross_promo_bramble_options", "bramble", 102, &OptionsButtonActions::CrossPromo,
     OptionsButtonActions::HasCrossPromo},
});

// Shows an entry as a big row.
void ConfigureBigElement(MeElement& element, bool isTablet) {
  using Padding = MeWindowElementContentPaddingSettings;
  constexpr Padding NoPadding{.OverridePadding = true};
  constexpr Padding StatisticsPadding{
      .OverridePadding = true, .TabletPortraitValue = 16, .TabletLandscapeValue = 56};
  element.IsBig = true;
  element.NeedContentHeaderSeparator = isTablet;
  element.ContentPadding = element.Type == Statistics ? StatisticsPadding : NoPadding;
}

// Without a pane there is nothing to open; a pane without a condition counts as available.
bool IsPaneAvailable(const MePane* pane) {
  return pane && (!pane->IsAvailable || pane->IsAvailable());
}

// Checked once, when the rows are created. If the action can't run, the entry stays in the list
// without one, and its row is interactable only if its pane has content.
bool HasUsableAction(const EntryDescription& entry) {
  return entry.action && (!entry.canRunAction || entry.canRunAction());
}

// If this is one of the rows that aren't always needed, sets the condition under which it is visible.
void SetVisibilityCondition(MeElement& element, const MeEntries& entries) {
  if (element.Type == NewMessages)
    element.Pane.IsAvailable = [&settings = entries.Settings] {
      return settings.IsZendeskMyTicketsButtonActive() != 0;
    };
  // Only offer the puzzle's web version if the one in the game is disabled.
  if (element.Type == MathPuzzle)
    element.Pane.IsAvailable = [&tests = entries.Tests] { return !tests.IsMathPuzzleEnabled(); };
}
}  // namespace

std::vector<MeElement> MeEntries::CreateElements(bool isTablet) const {
  std::vector<MeElement> elements;
  for (const EntryDescription& entry : Descriptions) {
    const MePane* pane = Panes.Find(entry.type);
    // Only the avatars are tested here and left out for good. The conditions of other panes travel
    // with their elements and are tested whenever a row's visibility is queried.
    const bool areAvatarsOff = entry.type == Avatars && !IsPaneAvailable(pane);
    if (areAvatarsOff) continue;

    MeElement& element = elements.emplace_back(MeElement{.Type = entry.type,
                                                         .LocalizationKeyTitle = entry.titleKey,
                                                         .StatisticsAction = entry.name,
                                                         .GroupId = entry.group});
    const bool isBig = entry.group == NoGroup;
    if (isBig) ConfigureBigElement(element, isTablet);
    if (pane) element.Pane = *pane;
    if (HasUsableAction(entry))
      element.OnDefaultAction = [&actions = Actions, action = entry.action] { (actions.*action)(); };
    // Must follow the copying of the pane, which would overwrite the condition.
    SetVisibilityCondition(element, *this);
  }
  return elements;
}

}  // namespace me
