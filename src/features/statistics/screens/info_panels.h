// The cards of a page: a figure with its change, and the sentence about other players.
#pragma once

#include "engine/draw/image.h"
#include "features/statistics/rules/panel_value.h"
#include "ui/texts/localized_text.h"

namespace statistics {

// Its node's name says which figure it shows, see ValueOfPanel.
class InfoPanelViewController final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // value, dynamics, change, arrow
  void OnCreate() override;
  void SetValue(const PanelValue& value);

 private:
  void RefreshDynamics();

  base::Ref<ui::LocalizedText> _value;
  base::Ref<engine::Node> _dynamics;
  base::Ref<ui::LocalizedText> _change;
  base::Ref<engine::Image> _arrow;
  DynamicsState _state = DynamicsState::None;
};

class UsersBeatenPanelController final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // text, picture, key, and the figure's colour valueColour
  void OnFieldsChanged() override { UpdateValueText(); }
  // None hides the panel.
  void SetValue(base::LevelDifficulty difficulty, std::optional<int> usersBeaten);

 private:
  void UpdateValueText();

  base::Ref<ui::LocalizedText> _text;
  base::Ref<engine::Image> _picture;
  std::string _valueLocKey;
  base::Colour _valueColour;
  std::optional<int> _value;
};

}  // namespace statistics
