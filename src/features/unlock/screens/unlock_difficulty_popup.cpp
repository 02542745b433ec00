/*
 * Shows the popup for a new difficulty and reports what the player does with it. Open stores the
 * difficulty and hands the settings to the view, which builds one row for each listed difficulty.
 * Clicks come back through the actions passed to Subscribe: play starts a level at the stored
 * difficulty, while cancel and the back key close the window.
 */
#include "features/unlock/screens/unlock_difficulty_popup.h"

#include "base/terms/window_ids.h"
#include "base/text.h"
#include "menu/popups/start_level_from_popup.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/texts/localization_extension.h"
#include "ui/windows/windows_manager.h"

namespace unlock {

using base::LevelDifficulty;
using base::WindowsId;
using platform::ScreensAnalytics;

namespace {
// The rows appear in this order, and the list doesn't depend on the level pack.
constexpr LevelDifficulty ListedDifficulties[] = {
    LevelDifficulty::Easy, LevelDifficulty::Medium,  LevelDifficulty::Hard,  LevelDifficulty::Expert,
    LevelDifficulty::Evil, LevelDifficulty::Extreme, LevelDifficulty::Legend};

std::string LowerCaseNameOf(LevelDifficulty difficulty) {
  return base::ToLower(base::NameOf(difficulty));
}
}  // namespace

// --- UnlockDifficultyItem

void UnlockDifficultyItem::Describe(engine::Fields& fields) {
  fields("picture", _picture);
  fields("name", _name);
  fields("unlocked", _unlocked);
  fields("locked", _locked);
  fields("open", _open);
  fields("colour", _colour);
  fields("lockedColour", _lockedColour);
}

void UnlockDifficultyItem::Show(LevelDifficulty difficulty, LevelDifficulty justUnlockedDifficulty) {
  // Relies on the enum values rising with the difficulty. If Hard was just unlocked, Easy and
  // Medium count as unlocked earlier and Expert and above as locked, without asking the
  // controller.
  if (difficulty == justUnlockedDifficulty)
    _state = State::JustUnlocked;
  else if (difficulty > justUnlockedDifficulty)
    _state = State::Locked;
  else
    _state = State::UnlockedEarlier;
  _picture->SetPicture("difficulties/" + LowerCaseNameOf(difficulty));
  _name->SetKey(ui::ToLocalizationKeyMenu(difficulty));
  _unlocked->SetActive(_state == State::UnlockedEarlier);
  _locked->SetActive(_state == State::Locked);
  _open->SetActive(_state == State::JustUnlocked);
  ShowColour();
}

// Separate from Show because OnFieldsChanged calls it too, so a changed colour is applied without
// a new call to Show.
void UnlockDifficultyItem::ShowColour() {
  _name->SetColour(_state == State::Locked ? _lockedColour : _colour);
}

// --- the popup

void UnlockDifficultyPopupView::Describe(engine::Fields& fields) {
  BaseWindowView::Describe(fields);
  fields("text", _description);
  fields("items", _items);
  fields("item", _difficultyItem);
  fields("play", _playButton);
  fields("cancel", _cancelButton);
}

void UnlockDifficultyPopupView::SetState(const UnlockDifficultySettings& settings) {
  const std::string textKey = "simple_popup_" + LowerCaseNameOf(settings.Difficulty);
  // A single win has a text of its own, with a key that ends in "_1". Other counts are passed as a
  // number to the shared text.
  if (settings.NeededLevels == 1)
    _description->SetKey(textKey + "_1");
  else
    _description->SetKey(textKey, settings.NeededLevels);
  // Removes the rows of an earlier call, which would otherwise stay in the list beside the new
  // ones.
  _items->DestroyChildren();
  for (const LevelDifficulty difficulty : ListedDifficulties)
    _difficultyItem.Make<UnlockDifficultyItem>(*_items).Show(difficulty, settings.Difficulty);
}

void UnlockDifficultyPopupView::Subscribe(ui::Action onPlay, ui::Action onCancel) {
  OnClick(_playButton, std::move(onPlay));
  OnClick(_cancelButton, std::move(onCancel));
}

std::string UnlockDifficultyPopupController::ScreenId() const {
  return std::string(WindowsId::UnlockDifficultyPopup);
}

void UnlockDifficultyPopupController::Open(UnlockDifficultySettings settings) {
  // Stored for the click handlers, which run later and don't receive the settings.
  _difficulty = settings.Difficulty;
  View().SetState(settings);
  ScreensAnalytics::SendUnlockShow(_difficulty);
}

void UnlockDifficultyPopupController::OnSubscribe() {
  View().Subscribe([this] { OnPlayClick(); }, [this] { CloseWithAction("later"); });
}

void UnlockDifficultyPopupController::OnPlayClick() {
  ScreensAnalytics::SendUnlockAction(_difficulty, "try");
  menu::StartLevelFromPopup(WindowsId::UnlockDifficultyPopup, WindowsId::WinWindow, _difficulty);
  Unsubscribe();
}

bool UnlockDifficultyPopupController::OnBackKey() {
  CloseWithAction("back");
  return true;
}

// Both ways to decline end here and differ only in the reported action: "later" for the cancel
// button and "back" for the back key.
void UnlockDifficultyPopupController::CloseWithAction(std::string_view action) {
  ScreensAnalytics::SendUnlockAction(_difficulty, action);
  Manager().Back();
}

}  // namespace unlock
