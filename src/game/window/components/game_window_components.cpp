/*
 * Creates the components of the window, passes lifecycle calls on to them in list order, and
 * connects the signals of one to the methods of another. These connections are made once, in the
 * constructor, and last as long as this object. The subscriptions that components make with
 * Listen() instead come and go with each level.
 */
#include "game/window/components/game_window_components.h"

#include "core/services/project_context.h"

namespace game {

// Members are built in the order of their declaration, so Popups must be declared before Tutorial,
// which receives a reference to it.
GameWindowComponents::GameWindowComponents(GameWindowModel& window)
    : Timer(window),
      Bar(window),
      Inter(window),
      SmartHints(window),
      Ads(window),
      Popups(window),
      Tutorial(window, Popups),
      Pause(window),
      Attempts(window),
      LevelComplete(window),
      Options(window),
      _window(window),
      _components{&Timer,    &Bar,   &Inter,    &SmartHints,    &Ads,    &Popups,
                  &Tutorial, &Pause, &Attempts, &LevelComplete, &Options} {
  AddFeatureComponents();
  Connect();
}

void GameWindowComponents::AddFeatureComponents() {
  for (const auto& createComponent : core::ProjectContext::Get<GameWindowFeatures>().Components) {
    GameWindowComponentBase* component = _featureComponents.emplace_back(createComponent(_window)).get();
    // The list doesn't own the component. Its pointer stays valid when `_featureComponents` grows,
    // because that moves only the unique_ptrs.
    _components.push_back(component);
    if (auto* blocker = dynamic_cast<IGameWindowAnimationBlocker*>(component))
      Inter.AddAnimationBlocker(*blocker);
  }
}

void GameWindowComponents::Connect() {
  ConnectAdTriggers();
  Connect(Popups.StartMessageShown, [this] { ShowBanner(); });
  Connect(Popups.OnPopupClose, [this] { ShowBanner(); });
  Connect(Popups.WrongSolutionPopupShown, [this] { Pause.PauseBoard(); });
  Connect(Popups.WrongSolutionPopupClosed, [this] { Pause.ResumeBoard(); });
  Connect(Options.Opened, [this] { Pause.PauseBoard(); });
  Connect(Options.Closed, [this] { Pause.ResumeBoard(); });

  Connect(LevelComplete.WrongSolution, [this] {
    // Otherwise, the callback stored for the end of an advertisement could still run while the
    // popup is open.
    Inter.OnGameInterOutAnimationComplete = nullptr;
    Popups.ShowWrongSolutionPopup();
  });
  Connect(LevelComplete.WinHideBanner, [this] { Ads.HideBanner(); });
  Connect(LevelComplete.OnSecondChance, [this](const LostLevel& lost) { Attempts.OnSecondChance(lost); });
}

void GameWindowComponents::ConnectAdTriggers() {
  constexpr bool IsAnimated = true;
  Connect(Bar.InterRequestedOnCellChanged, [this](GameInterTriggerType trigger, bool isHint) {
    const bool isAdDueForCompletedDigit = Inter.NeedToShowGameInter(trigger, isHint);
    if (isAdDueForCompletedDigit) Inter.ShowGameInter(trigger, IsAnimated);
  });
  Connect(Bar.InterRequestedOnCellStateChanged,
          [this](GameInterTriggerType trigger, base::LevelDifficulty difficulty, int emptyCellCount) {
            // Unlike the trigger for completed digits, this one doesn't exclude hints. It only
            // asks whether an advertisement is ready for this difficulty and number of empty
            // cells.
            const bool isAdDueForCorrectCell = Inter.IsInterstitialReady(trigger, difficulty, emptyCellCount);
            if (isAdDueForCorrectCell) Inter.ShowGameInter(trigger, IsAnimated);
          });
}

void GameWindowComponents::Initialize() {
  for (auto* component : _components) component->Initialize();
}

void GameWindowComponents::UnInitialize() {
  for (auto* component : _components) component->UnInitialize();
}

void GameWindowComponents::Subscribe() {
  for (auto* component : _components) component->Subscribe();
  // Do this last, because a popup or an advertisement can make the window stop accepting input again.
  Popups.ShowWrongSolutionPopupIfDue();
  // If the popup has just stopped input, the advertisement stays pending, and the next Subscribe()
  // tries again.
  Inter.ShowPendingInter();
}

void GameWindowComponents::UnSubscribe() {
  for (auto* component : _components) component->UnSubscribe();
}

void GameWindowComponents::ShowBanner() {
  if (_window.WonGame) return;  // an explained hint may have entered the last digit
  // Feature components are asked as well, and a single objection is enough.
  const bool isBlocked = std::ranges::any_of(_components, &GameWindowComponentBase::IsBannerShowBlocked);
  if (!isBlocked) Ads.ShowBanner();
}

}  // namespace game
