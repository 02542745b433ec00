// The controls of the designer's panel: one for each parameter of a level code, and the codes tried so far.
#pragma once

#include "engine/controls/button.h"
#include "game/equations/gen_params.h"
#include "ui/controls/typed_text.h"
#include "ui/controls/vard_toggle.h"

namespace math {

class GeneratorView final : public engine::Component {
 public:
  // code, size, seed, info, randomSeed; the switches seedLock, symX, symY, mirror; the sliders emptiness,
  // maxNumber, maxLength
  void Describe(engine::Fields& fields) override;
  void Init();

  // With a new seed, or, when that is locked or not asked for, as the typed code says. None for a bad code.
  std::optional<game::MpGenParams> PrepareParams(bool isRandom);
  void OnGenerate(const game::MpGenParams& params);
  // Types the code before the present one; false when there is none.
  bool StepBack();
  std::optional<std::string> CurrentCode() const;

 private:
  struct WholeSlider {
    base::Ref<engine::Slider> Slider;
    base::Ref<engine::Text> Label;
    int Least = 0, Most = 1, Value = 0;
    void Describe(engine::Fields& fields);
    void Set(int value);
  };

  void OnClickRandomSeed();
  int NormaliseSize();
  void Show(const game::MpGenParams& params);

  base::Ref<ui::TypedText> _code, _size;
  base::Ref<engine::Text> _seed, _info;
  base::Ref<engine::Button> _randomSeed;
  base::Ref<ui::VardToggle> _seedLock, _symX, _symY, _mirror;
  WholeSlider _emptiness, _maxNumber, _maxLength;
  bool _optA = false;
  std::vector<std::string> _history;
};

// Odd, from 5 to 33; 11 for what is no number.
int NormalisedGridSize(std::string_view typed);

}  // namespace math
