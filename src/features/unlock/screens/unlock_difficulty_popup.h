// Announces that the player has unlocked a new difficulty, and offers to start a level.
#pragma once

#include "base/terms/game_terms.h"
#include "engine/draw/image.h"
#include "engine/scene/layout.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/localized_text.h"
#include "ui/windows/base_window_view.h"
#include "ui/windows/window_controller.h"

namespace unlock {

struct UnlockDifficultySettings {
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Medium;
  int NeededLevels = 0;  // how many levels the player had to win
};

// One difficulty in the popup's list.
class UnlockDifficultyItem final : public engine::Component {
 public:
  // Fields:
  //   picture, name
  //   unlocked              only visible for difficulties that were unlocked earlier
  //   locked                only visible for difficulties that are still locked
  //   open                  only visible for the difficulty that was just unlocked
  //   colour, lockedColour  colours of the name
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { ShowColour(); }
  void Show(base::LevelDifficulty difficulty, base::LevelDifficulty justUnlockedDifficulty);

 private:
  enum class State { UnlockedEarlier, JustUnlocked, Locked };
  void ShowColour();

  base::Ref<engine::Image> _picture;
  base::Ref<ui::LocalizedText> _name;
  base::Ref<engine::Node> _unlocked;
  base::Ref<engine::Node> _locked;
  base::Ref<engine::Node> _open;
  base::Colour _colour;
  base::Colour _lockedColour;
  State _state = State::UnlockedEarlier;
};

class UnlockDifficultyPopupView final : public ui::BaseWindowView {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: text, items, item (template), play, cancel
  void SetState(const UnlockDifficultySettings& settings);
  void Subscribe(ui::Action onPlay, ui::Action onCancel);
  using ui::BaseWindowView::Subscribe;

 private:
  base::Ref<ui::LocalizedText> _description;
  base::Ref<engine::Node> _items;
  engine::Template _difficultyItem;
  base::Ref<ui::VardButton> _playButton;
  base::Ref<ui::VardButton> _cancelButton;
};

class UnlockDifficultyPopupController final : public ui::AbstractWindowController<UnlockDifficultyPopupView>,
                                              public ui::IOpen<UnlockDifficultySettings> {
 public:
  std::string ScreenId() const override;
  void Open(UnlockDifficultySettings settings) override;
  bool OnBackKey() override;

 protected:
  void OnSubscribe() override;

 private:
  void OnPlayClick();
  void CloseWithAction(std::string_view action);

  base::LevelDifficulty _difficulty = base::LevelDifficulty::Medium;
};

}  // namespace unlock
