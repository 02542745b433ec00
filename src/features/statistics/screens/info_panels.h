// The panels on a statistics page.
#pragma once

#include "engine/draw/image.h"
#include "features/statistics/rules/panel_value.h"
#include "ui/texts/localized_text.h"

namespace statistics {

// Shows a value and its change since the previous period. The node's name determines which value is shown
// (see GetPanelValue).
class InfoPanelViewController final : public engine::Component {
 public:
  // Fields: value, dynamics, change, arrow, colour, missingColour (colours of the value)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnFieldsChanged() override { ShowValueColour(); }
  void SetValue(const PanelValue& value);
  bool IsMissing() const { return _isMissing; }

 private:
  void ShowValueColour();
  void RefreshDynamics();

  base::Ref<ui::LocalizedText> _value;
  base::Ref<engine::Node> _dynamics;
  base::Ref<ui::LocalizedText> _change;
  base::Ref<engine::Image> _arrow;
  base::Colour _colour;
  base::Colour _missingColour;
  DynamicsState _state = DynamicsState::None;
  bool _isMissing = false;
};

// Shows a dash instead of the panels of a card if all their values are missing.
class StatisticsSection final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: panels, missing
  void HideMissingPanels();

 private:
  base::Ref<engine::Node> _panels;
  base::Ref<engine::Node> _missing;
};

// Colours "{0}" and the spaces and percent signs that follow it. Throws std::invalid_argument if there is no
// "{0}".
std::string AddColourToPlaceholder(std::string_view sentence, base::Colour colour);

class UsersBeatenPanelController final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: text, picture, key, valueColour
  void OnFieldsChanged() override { UpdateValueText(); }
  // std::nullopt hides the panel.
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
