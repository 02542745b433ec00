/*
 * Controls what the player sees between the moment the board becomes visible and the start of the
 * timer, and later shows messages about cells and wrong solutions. OnCompleteHide() either picks a
 * start message or goes straight to OnStartMessageClosed(). The paths with a message end there
 * too, because that method starts the timer. The popup about a wrong solution has two flags of its
 * own: one prevents a second popup while the first is open, the other remembers a request that
 * came while the window didn't accept input.
 */
#include "game/window/components/game_window_popup_controller.h"

#include "base/terms/keys.h"
#include "core/services/project_context.h"
#include "core/settings/config_controller.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/screen/board/i_board_highlight.h"
#include "game/window/popups/win_rate_text.h"
#include "game/window/popups/wrong_solution_popup.h"
#include "game/window/window_features.h"
#include "ui/themes/theme_manager.h"
#include "ui/windows/windows_by_record.h"

namespace game {

using base::GameType;
using base::LevelDifficulty;
using core::ProjectContext;

namespace {
// Stands for a missing win rate. It is compared exactly, so it must be passed on unchanged.
constexpr float NoWinRate = -1;

// Returns the theme's colour for highlighted words in the message at the start of a Croco Quest level.
std::string FindCrocoMessageColour() {
  const auto colour = ui::ThemeManager::GetColorStatic("um_ev_croco_message_accent");
  // Drops the first character and keeps the next six, so "#12AB34FF" would become "12AB34", the
  // same form as the fallback.
  return colour ? colour->ToHex().substr(1, 6) : "FFCC00";
}

const engine::Node& FindCellNode(IBoardView& board, CellPosition cell) {
  // A cast to a reference can't return null: it throws std::bad_cast if the view of the cells
  // isn't highlightable.
  return dynamic_cast<IBoardViewHighlightable&>(board.Cells()).GetCellTransform(cell);
}
}  // namespace

// The config is read once for each controller, so a later change doesn't affect a window that
// already exists.
GameWindowPopupController::GameWindowPopupController(GameWindowModel& window)
    : GameWindowComponentBase(window),
      _isStartMessage(core::ConfigHelper(ProjectContext::Get<core::IConfigController>())
                          .GetIntLikeBool(base::ExtendedParams::StartMessage, 1) == 1) {}

// --- start of a level

void GameWindowPopupController::OnCompleteHide() {
  Window().IsEscButtonActive = true;
  if (IsStartMessageDue()) return ShowStartMessageOfLevel();
  OnStartMessageClosed();
  OnPopupClose.Invoke();
}

bool GameWindowPopupController::IsStartMessageDue() const {
  const bool isContinued = Window().Settings.LevelData != nullptr;
  if (!_isStartMessage || isContinued) return false;
  if (GameType() == GameType::SudokuOfTheDay) return false;
  const LevelConfig& config = Board().Config();
  const bool isFastOrGiant =
      config.Difficulty == LevelDifficulty::Fast || config.Difficulty == LevelDifficulty::Giant;
  const bool isDailyOrKiller =
      GameType() == GameType::DailyChallenge || config.Mode == base::GameMode::Killer;
  // Both conditions are needed. A Fast daily challenge starts without a message, but a Fast level
  // that is neither a daily challenge nor Killer has one, and so does a Killer level of another
  // difficulty, unless a check above has ruled it out.
  const bool isLevelWithoutMessage = isFastOrGiant && isDailyOrKiller;
  return !isLevelWithoutMessage;
}

void GameWindowPopupController::ShowStartMessageOfLevel() {
  const auto* difficultyProgress = ProjectContext::GetInstance<IDifficultyProgressController>();
  const bool isLiveEvent = GameType() == GameType::EventsLimited;
  const bool earnsStars = !isLiveEvent && difficultyProgress && difficultyProgress->NeedShowStarsInLevel();
  // The order sets the priority: a Croco Quest level gets its own message even if it would also
  // earn stars. Other live event levels never earn stars here, so they get the win rate.
  if (IsCrocoQuest(Window().Settings.LevelMetaInfo.get())) {
    ShowStartMessage(StartMessageType::CrocoQuest, NoWinRate);
  } else if (earnsStars) {
    ShowDiffProgressPopup();
  } else {
    ShowStartMessage(StartMessageType::WinRate, WinRate());
  }
}

// Returns NoWinRate if the win rate is unknown, or if the player has turned off the message that shows it.
float GameWindowPopupController::WinRate() const {
  const bool isMessageOn =
      ProjectContext::Get<base::ISettings>().GetValue(base::SettingsItemType::StartMessage);
  const auto* winRates = ProjectContext::GetInstance<IWinRateController>();
  if (!isMessageOn || !winRates) return NoWinRate;
  const LevelConfig& config = Board().Config();
  return winRates->GetWinRate(config.Mode, GameType(), config.Difficulty, config.LevelId);
}

void GameWindowPopupController::ShowStartMessage(StartMessageType type, float winRate) {
  // Raised before the popup is looked up, so it doesn't prove that a message is visible.
  StartMessageShown.Invoke();
  PopupController* popup = nullptr;
  if (type == StartMessageType::CrocoQuest) {
    popup = View().Messages().CrocoQuestStartMessage.Get();
    if (popup) popup->Fill(FindCrocoMessageColour());
  } else if (winRate != NoWinRate) {
    popup = View().Messages().StartMessage.Get();
    if (popup) popup->Fill(FormatWinRate(winRate));
  }
  // Without a popup, no callback would ever start the timer, so the level starts at once. This
  // happens, for example, if a WinRate message is requested with NoWinRate.
  if (!popup) return OnStartMessageClosed();
  const auto onShown = WhileAlive([this, winRate] { OnStartMessageShown(winRate); });
  const auto onClosed = WhileAlive([this] {
    View().UpdateValuesVisibility();
    OnStartMessageClosed();
  });
  popup->Show(View().StartMessagePosition(), onShown, onClosed);
  // Called after the popup is shown and again when it has closed, so that the visibility of the
  // values is worked out for both states.
  View().UpdateValuesVisibility();
}

// For a Croco Quest message, `winRate` is NoWinRate, so analytics receives -1.
void GameWindowPopupController::OnStartMessageShown(float winRate) {
  if (!Level()) return;
  Level()->IsStartMessageShown = true;
  SudokuAnalytics::SendStartMessage(Board(), GameType(), winRate);
}

// Also called by the tutorial component when a level starts without a message. The level may be
// gone by the time a message closes, and then there is no timer to start.
void GameWindowPopupController::OnStartMessageClosed() {
  if (!Level()) return;
  Level()->StartTimer();
  View().Header().PlayStyleTutorialIfDue();
}

void GameWindowPopupController::ShowDiffProgressPopup() {
  const auto& difficultyProgress = ProjectContext::Get<IDifficultyProgressController>();
  const LevelConfig& config = Board().Config();
  const auto onClose = WhileAlive([this] {
    OnPopupClose.Invoke();
    OnStartMessageClosed();
  });
  const DiffProgressPopupConfig popup{
      .TypeOfPopup = difficultyProgress.TypeOfPopup(),
      .Streak = difficultyProgress.Streak(),
      .TimeLimit = difficultyProgress.GetTimeLimit(config.LevelId, config.Difficulty),
      .WinRate = WinRate(),
      .OnClose = onClose};
  constexpr bool IsPopup = true;
  const bool isOpen = ui::OpenFor(Window().Windows, popup, IsPopup) != nullptr;
  // If no window was opened, nothing else would call the callback, and the timer would never
  // start.
  if (!isOpen) onClose();
}

// --- during the level

void GameWindowPopupController::ShowInfoMessage(CellPosition cell, bool isUnchangeable, ReasonType reason) {
  // Call this only while a level is loaded, because both the analytics and the position of the
  // message need its board.
  SudokuAnalytics::SendBubbleShow(Board(), GameType(), isUnchangeable ? "prefiled" : "solved",
                                  base::NameOf(reason));
  View().Messages().InfoMessage->Show(cell, isUnchangeable, reason,
                                      FindCellNode(Level()->BoardController().View(), cell));
}

void GameWindowPopupController::ShowWrongSolutionPopup() {
  // After autocomplete, this can be called once for each new digit, but the popup must open only once.
  if (!Level() || _wrongSolutionShown) return;
  // Each call sets this flag anew: a request that comes while input is blocked is only remembered,
  // and one that can be shown at once clears an older request.
  _isWrongSolutionPending = !AcceptsInput();
  if (_isWrongSolutionPending) return;
  // Stays true until the popup has closed. Until then, further calls return early and the banner
  // is blocked.
  _wrongSolutionShown = true;
  WrongSolutionPopupShown.Invoke();
  const auto onClosed = WhileAlive([this] {
    _wrongSolutionShown = false;
    OnPopupClose.Invoke();
    WrongSolutionPopupClosed.Invoke();
  });
  OpenWrongSolutionPopup(Window().Windows, onClosed);
  View().ResetZoom();
}

void GameWindowPopupController::ShowWrongSolutionPopupIfDue() {
  if (!Level() || !_isWrongSolutionPending) return;
  // Must be cleared before the check. If input is still blocked, the check can lead to
  // ShowWrongSolutionPopup(), which sets the flag again, and clearing it afterwards would lose
  // that request.
  _isWrongSolutionPending = false;
  // If the board is still wrong, this calls ShowWrongSolutionPopup() again.
  constexpr const CellChangedMeta* NoChange = nullptr;
  Level()->CheckWrongSolution(NoChange);
}

}  // namespace game
