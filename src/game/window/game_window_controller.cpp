/*
 * Plays one level at a time, from the opening of the window to its unloading. OnInit builds the
 * parts and connects signals that last as long as the window. Open binds the services, stores the
 * settings and asks GameManager for a board, which arrives in OnLevelLoaded. Initialize then
 * connects the level, and Uninitialize disconnects it. The model is the state that the methods
 * share: `Level` is set only while a level is connected, and `WonGame` and `LostGame` decide which
 * input is enabled again.
 */
#include "game/window/game_window_controller.h"

#include "base/terms/window_ids.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/flow/absence/sleep_controller.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/kinds/game_type_controller.h"
#include "game/flow/play/fast_mode.h"
#include "game/flow/scenes/game_manager.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/sound/playback_controller.h"
#include "ui/windows/windows_manager.h"

namespace game {

using base::WindowsId;
using core::ProjectContext;
using platform::ScreensAnalytics;

namespace {
// The data belongs to the board model. The returned pointer keeps the model alive.
std::shared_ptr<LevelData> ShareLevelData(const std::shared_ptr<BoardModel>& board) {
  // The result shares the reference count of `board` but points to the data inside it, so nothing
  // is copied. `board` must not be null.
  return {board, &board->Data()};
}

// Returns an empty function if the feature is turned off. Otherwise the function keeps the raw
// pointer, so the service must outlive it.
std::function<bool()> CreateBestScoresCheck(const IBestScoresController* scores) {
  if (!scores) return nullptr;
  return [scores] { return scores->Available(); };
}
}  // namespace

GameWindowController::Services GameWindowController::Services::FromContainer() {
  // Services fetched with Get are bound to references and must exist. The last two are fetched as
  // pointers, because they may be null.
  return {.Signals = ProjectContext::Get<base::GlobalSignals>(),
          .Data = ProjectContext::Get<core::IDataProvider>(),
          .GameTypes = ProjectContext::Get<GameTypeController>(),
          .Sleep = ProjectContext::Get<SleepController>(),
          .FastHelper = ProjectContext::Get<FastModeHelper>(),
          .FastMode = ProjectContext::Get<FastModeController>(),
          .Hints = ProjectContext::Get<HintsData>(),
          .BestScores = ProjectContext::GetInstance<IBestScoresController>(),
          .DifficultyProgress = ProjectContext::GetInstance<IDifficultyProgressController>()};
}

// The parts are built in the order in which the header declares them, and later parts use earlier
// ones: `Buttons` needs `Input` and `Components`, which needs `Model`, which needs `Bar`. Changing
// the order of the declarations would hand out parts that don't exist yet.
GameWindowController::Parts::Parts(GameWindowController& window, GameWindowView& view)
    : Bar(CreateBestScoresCheck(window._services.BestScores)),
      Input(window._services.FastHelper, window._services.FastMode, window._services.Hints),
      Model{window, window.Manager(), view, Bar},
      Components(Model),
      Buttons({Input, window._services.Hints, &Components.SmartHints,
               [](base::SoundType sound) { ui::PlaySound(sound); }}) {}

std::string GameWindowController::ScreenId() const {
  return std::string(WindowsId::GameWindow);
}

// --- opening

void GameWindowController::OnInit() {
  // `_parts` is empty until this line, and most other methods use it without checking. It is built
  // in place, because the parts refer to each other and must not move.
  GameWindowComponents& components = _parts.emplace(*this, View()).Components;
  _windowScope.Listen(components.Ads.RewardedDone, [this] { OnRewardedDone(); });
  _windowScope.Listen(components.LevelComplete.Win, [this] { CloseBoard(); });
  _windowScope.Listen(components.Pause.OnPause, [this](bool isPaused) { OnPause.Invoke(isPaused); });
  _windowScope.Listen(components.Inter.OnGameInter,
                      [this](bool isInterrupted) { _parts->Input.SetInterruptedByAd(isInterrupted); });
  _windowScope.Listen(_services.Signals.ForceQuited, [this] { _parts->Model.ForceQuited = true; });
  _windowScope.Listen(_services.Sleep.OnLoadMenu, [this] { OnLoadMenu(); });
}

void GameWindowController::Open(GameWindowSettings settings) {
  // This needs `settings.Services`, so it must come before the next line, which moves the settings
  // into the model.
  BindToScene(*settings.Services);
  _parts->Model.Settings = std::move(settings);
  View().Initialize(_parts->Bar, _parts->Input);
  LoadBoard();
  // Read the settings from the model from here on, because the parameter has been moved from.
  const GameWindowSettings& level = _parts->Model.Settings;
  SudokuAnalytics::SetGameId(level.LevelConfig, GameType());
  _parts->Components.Inter.ResetInterDelay();
  ScreensAnalytics::SendScreen(WindowsId::GameWindow, level.From);
}

// Call this before loading the board's scene, because the board looks for these services.
void GameWindowController::BindToScene(core::ContextBase& services) {
  // One window is bound under four types, so that the board can ask for just the interface it
  // needs.
  services.BindExisting<GameWindowController>(*this);
  services.BindExisting<IGameWindow>(*this);
  services.BindExisting<IBoardWindow>(*this);
  services.BindExisting<IWinAnimation>(*this);
  services.BindExisting<IInputController>(_parts->Input);
  services.BindExisting<IBoardButtonsPanel>(_parts->Buttons);
}

void GameWindowController::LoadBoard() {
  // The pointer is null until here. Uninitialize and CloseBoard use it unchecked, because they
  // return early without a level, and a level arrives only through the callback below.
  _gameManager = &ProjectContext::Get<GameManager>();
  const GameWindowSettings& settings = _parts->Model.Settings;
  // The callback captures `this`, so it is tied to the window's scope, which OnUnload clears.
  const auto onLoaded = _windowScope.WhileAlive([this](LevelController& level) { OnLevelLoaded(level); });
  const bool isSavedLevel = settings.LevelData != nullptr;
  // Returns before the saved game is deleted, so a continued level keeps its save.
  if (isSavedLevel)
    return _gameManager->Continue(settings.LevelConfig, settings.LevelData, settings.LevelMetaInfo, onLoaded);
  _services.GameTypes.ChangedSaveOnNewGame();  // deletes the saved game that the new level replaces
  _gameManager->NewGame(settings.LevelConfig, settings.LevelMetaInfo, onLoaded);
}

// --- the level

void GameWindowController::OnLevelLoaded(LevelController& level) {
  // Comes first, so that the window already listens to the level when the solution is checked and
  // when features hear about the level.
  Initialize(level);
  // GameTypeController still needs this data after the board has been closed.
  _services.GameTypes.UpdateLevelData(ShareLevelData(level.BoardController().Model()));
  // A saved board can be full, but wrong.
  constexpr const CellChangedMeta* NoChangeSinceLoading = nullptr;
  level.CheckWrongSolution(NoChangeSinceLoading);
  LevelControllerUpdated.Invoke(level);
}

void GameWindowController::Initialize(LevelController& level) {
  // Disconnects the previous level if another one is loaded into the same window. Does nothing for
  // the first level.
  Uninitialize();
  ConnectLevel(level);
  // Listeners of this signal run before the components are initialized. Those of LevelStarted run
  // after the tutorial, the attempt and GameTypeController have been dealt with.
  _services.Signals.PreLevelStarted.Invoke(CreateSignalData());
  _parts->Components.Initialize();
  _parts->Components.Tutorial.ShowLevel();
  _parts->Components.Attempts.Attempt();
  _services.GameTypes.OnLevelStarted();
  _services.Signals.LevelStarted.Invoke(CreateSignalData());
  ShowDifficultyStreak();
}

void GameWindowController::ConnectLevel(LevelController& level) {
  GameWindowModel& model = _parts->Model;
  InputController& input = _parts->Input;
  model.Level = level;
  level.IsStartMessageShown = false;
  // `WonGame` must be set before the update, because SubscribeButtons reads it to leave the
  // buttons disabled after a win.
  _levelScope.Listen(level.Resolved, [this] {
    _parts->Model.WonGame = true;
    UpdateAutocompleteInteractions();
  });
  // `Input` lives as long as the window, but this listener belongs to the level. Otherwise, a
  // second level would add a second listener, and each press would count twice.
  _levelScope.Listen(input.HintPressed, [this](bool hasHints) { OnHintPressed(hasHints); });
  input.EditsSwipeEnabled = model.Settings.LevelConfig.Difficulty != base::LevelDifficulty::Giant;
  View().SetBoard(&level.BoardController());
  View().Header().UpdateTitle(GameType());
}

void GameWindowController::ShowDifficultyStreak() {
  constexpr int NoStreak = 0;
  const auto* difficultyProgress = _services.DifficultyProgress;
  const bool isStreakShown = difficultyProgress && difficultyProgress->NeedShowStarsInLevel();
  // The header is also updated without a streak, with 0, for example when the service is null.
  View().Header().SetDiffProgressStreak(isStreakShown ? difficultyProgress->Streak() : NoStreak);
}

base::LevelSignalData GameWindowController::CreateSignalData() const {
  const GameWindowSettings& level = _parts->Model.Settings;
  return {.Id = std::to_string(level.LevelConfig.LevelId),
          .Difficulty = level.LevelConfig.Difficulty,
          .GameType = GameType()};
}

void GameWindowController::Uninitialize() {
  // Makes repeated calls harmless.
  if (!_parts->Model.Level) return;
  _levelScope.Clear();
  _gameManager->Unsubscribe();
  _parts->Components.UnInitialize();
  View().SetBoard(nullptr);
  // Reset this last, so that the components can still reach the level through the model while they
  // are being uninitialized.
  _parts->Model.Level = nullptr;
}

// Closes the board and its scene.
void GameWindowController::CloseBoard() {
  // Check this before Uninitialize, which resets the level. After a win the board is already
  // closed, so the call from OnUnload ends here and the manager's Close isn't called twice.
  if (!_parts->Model.Level) return;
  Uninitialize();
  _gameManager->Close();
}

void GameWindowController::OnUnload() {
  const GameWindowModel& model = _parts->Model;
  // Must be found out before CloseBoard resets the level. A level that was won has usually been
  // disconnected by then, and a lost one is excluded by its flag.
  const bool isLevelUnfinished = model.Level && !model.WonGame && !model.LostGame;
  if (isLevelUnfinished)
    SudokuAnalytics::SendQuitGame(*model.Level->BoardController().Model(), GameType(), _services.Data);
  CloseBoard();
  _windowScope.Clear();
}

// --- window input

void GameWindowController::OnSubscribe() {
  // After a loss, the window stays without input, even if it is subscribed again.
  if (_parts->Model.LostGame) return;
  SubscribeButtons();
  _parts->Input.RemoveInactivityReason(InactivityReason::Common);
  if (!_firstSubscribe) _parts->Components.ShowBanner();  // at first, it waits for the start message
  _parts->Components.Subscribe();
  _firstSubscribe = false;
}

void GameWindowController::OnUnsubscribe() {
  // OnSubscribe removes this same reason. Use the same value in both places, or the input stays
  // blocked.
  _parts->Input.AddInactivityReason(InactivityReason::Common);
  _parts->Components.UnSubscribe();
}

bool GameWindowController::OnBackKey() {
  _parts->Components.Pause.OnEscape();
  // Reports true whatever the pause component does with the key.
  return true;
}

// Enables the buttons, unless the level has been won. During autocomplete, the buttons in the header stay
// disabled.
void GameWindowController::SubscribeButtons() {
  const GameWindowModel& model = _parts->Model;
  if (model.WonGame) return;
  _parts->Bar.Subscribe([this] { _parts->Components.Pause.PauseButtonClick(); });
  // The pause button has been connected above, so it still works during autocomplete.
  if (model.IsAutocompleting()) return;
  View().Subscribe([this] { OnBackButtonClick(); }, [this] { OnThemeButtonClick(); },
                   [this] { _parts->Components.Options.OnOptionsButtonClick(); });
}

// Disables the header buttons during autocomplete, and enables them again afterwards. After a win, disables
// the header buttons and the pause button.
void GameWindowController::UpdateAutocompleteInteractions() {
  // Nothing is lost by returning here, because OnSubscribe calls SubscribeButtons with the state
  // of that moment.
  if (!IsSubscribed()) return;
  View().Unsubscribe();
  _parts->Bar.Unsubscribe();
  SubscribeButtons();
  View().Subscribe();
}

// --- buttons

void GameWindowController::OnHintPressed(bool hasHints) {
  ui::PlaySound(base::SoundType::Button);
  // The level can't be null here, because the listener that leads here is removed before the level
  // is reset. The click is counted whether or not a hint is left.
  BoardModel& board = *_parts->Model.Level->BoardController().Model();
  board.Data().Analytics.Add(&LevelAnalyticsData::HintClicks);
  // If the player has a hint, BoardButtonsPanel uses it.
  if (!hasHints) OfferMoreHints();
}

void GameWindowController::OfferMoreHints() {
  // OnRewardedDone reverses these steps: input, pause and zoom. A step added here needs its
  // counterpart there.
  Unsubscribe();
  _parts->Components.Pause.PauseBoard();
  View().SetZoomEnabled(false);
  _parts->Components.Ads.OfferHints();
}

void GameWindowController::OnRewardedDone() {
  Subscribe();
  _parts->Components.Pause.ResumeBoard();
  View().SetZoomEnabled(true);
}

void GameWindowController::OnBackButtonClick() {
  // The next screen may have a "Back" button in the same place. Accept a quick tap on it, which would
  // otherwise be ignored as a double tap.
  View().engine().GetInput().AcceptImmediateTap();
  ScreensAnalytics::SendScreenAction(WindowsId::GameWindow, "back");
  _parts->Components.Ads.HideBanner();
  _parts->Model.IsEscButtonActive = false;
  _services.GameTypes.OnBackButtonClick(ScreenId());
}

void GameWindowController::OnThemeButtonClick() {
  ScreensAnalytics::SendScreenAction(WindowsId::GameWindow, "palette");
  View().Header().ShowThemeSelector();
}

void GameWindowController::OnLoadMenu() {
  // Sets the same flag as the ForceQuited signal does in OnInit.
  _parts->Model.ForceQuited = true;
  _parts->Components.Pause.SetPauseState(false);
  View().Header().StopStyleTutorial();
}

// --- called by the board and by features

void GameWindowController::ShowInfoMessage(CellPosition cell, bool isUnchangeable, ReasonType reason) {
  // Ignores calls that come when no level is connected, for example after CloseBoard.
  if (_parts->Model.Level) _parts->Components.Popups.ShowInfoMessage(cell, isUnchangeable, reason);
}

void GameWindowController::ShowAutocompleteStreak(int cells, std::function<void()> onComplete) {
  PopupController& message = *View().Messages().AutocompletePopup;
  message.Fill(cells);
  message.Show(View().GameArea().WorldPosition(), {}, std::move(onComplete));
}

void GameWindowController::ShowFastModeTooltip() {
  auto* tooltip = View().node().GetInChildren<IFastModeTooltip>();
  // The tooltip is optional: without one in the window, nothing is shown and the manager isn't
  // told.
  if (!tooltip) return;
  View().Tooltips().TooltipShowed(TooltipManager::Type::FastMode, *tooltip);
  // TooltipManager hears about the closing through this callback, which pairs with TooltipShowed
  // above.
  tooltip->Show(_windowScope.WhileAlive([this] { View().Tooltips().TooltipClosed(); }));
}

}  // namespace game
