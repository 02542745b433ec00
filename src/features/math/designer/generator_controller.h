// A panel in the puzzle window where level designers generate grids and collect the codes of good ones.
#pragma once

#include "features/math/designer/generator_view.h"
#include "game/equations/math_puzzle_generator.h"

namespace math {

class GeneratorController final : public engine::Component {
 public:
  // Fields: view, likes, translator, skipLines
  //   generate, previous, like, showLikes, editor, translate: buttons
  void Describe(engine::Fields& fields) override;
  void OnStart() override;

 private:
  void Generate(const std::optional<game::MpGenParams>& params);  // std::nullopt logs an error
  void OnClickLike();
  void ShakeShowLikesButton();

  base::Ref<GeneratorView> _view;
  base::Ref<ui::TypedText> _likedCodes, _textToConvert;
  base::Ref<ui::VardToggle> _skipLines;
  struct Buttons {
    base::Ref<engine::Button> generate, previous, like, showLikes, showSettings, convert;
  } _buttons;
  game::MathPuzzleGenerator _generator;
  std::string _lastAddedCode;
  engine::Sequence _likeAnimation;
};

}  // namespace math
