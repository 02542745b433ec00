// Shows next to a difficulty in the menu how far the player has progressed in it.
#pragma once

#include "ui/controls/vard_button_with_image.h"
#include "ui/texts/localized_text.h"

namespace stars {

class DiffProgressActionSheetItem final : public engine::Component, public ui::IDifficultyProgressItem {
 public:
  // Fields: level, activeLevel, progress, progressText, progressIcon, progressBar
  //   cardColour, cardPressedColour: the colours of the card with the difficulty that was played last
  void Describe(engine::Fields& fields) override;
  void Initialize(base::LevelDifficulty difficulty) override;

 private:
  base::Ref<ui::LocalizedText> _defaultLevelText;
  base::Ref<ui::LocalizedText> _activeLevelText;
  base::Ref<engine::Node> _progressContainer;
  base::Ref<ui::LocalizedText> _progressText;
  base::Ref<engine::Node> _progressIcon;
  base::Ref<engine::Node> _progressBar;
  base::Colour _cardColour;
  base::Colour _cardPressedColour;
};

}  // namespace stars
