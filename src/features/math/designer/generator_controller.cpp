/*
 * Lets a designer generate math puzzles and collect the codes of good ones. The view supplies the
 * parameters, from its settings or from an entered code, Generate() puts the resulting field into
 * the grid of the surrounding puzzle window, and the generator reports back to the view when it is
 * done. Liked codes gather in a text that can be shown or hidden.
 */
#include "features/math/designer/generator_controller.h"

#include "base/runtime.h"
#include "engine/motion/animate.h"
#include "features/math/screens/math_puzzle_window.h"
#include "ui/sound/playback_controller.h"

namespace math {

void GeneratorController::Describe(engine::Fields& fields) {
  fields("view", _view);
  fields("likes", _likedCodes);
  fields("translator", _textToConvert);
  fields("skipLines", _skipLines);
  fields("generate", _buttons.generate);
  fields("previous", _buttons.previous);
  fields("like", _buttons.like);
  fields("showLikes", _buttons.showLikes);
  fields("editor", _buttons.showSettings);
  fields("translate", _buttons.convert);
}

void GeneratorController::OnStart() {
  const auto showOrHide = [](engine::Node& panel) { panel.SetActive(!panel.IsSelfActive()); };
  _view->Init();
  // This has to be connected before the first Generate() at the end of OnStart(), or the view
  // would miss that puzzle.
  Listen(_generator.OnGenerationDone, [this](const game::MpGenParams& params) { _view->OnGenerate(params); });
  Listen(_buttons.generate->Clicked, [this] { Generate(_view->ChooseParams()); });
  // Going back only restores the earlier code; the puzzle is generated anew from it. If there is
  // no earlier code, the grid stays as it is.
  Listen(_buttons.previous->Clicked, [this] {
    if (_view->RestorePreviousCode()) Generate(_view->ReadEnteredCode());
  });
  Listen(_buttons.like->Clicked, [this] { OnClickLike(); });
  Listen(_buttons.showLikes->Clicked, [this, showOrHide] { showOrHide(_likedCodes->node()); });
  Listen(_buttons.showSettings->Clicked, [this, showOrHide] { showOrHide(_view->node()); });
  Listen(_buttons.convert->Clicked, [this] {
    _textToConvert->SetText(game::ConvertEquationToGridText(_textToConvert->Text(), _skipLines->State()));
  });
  Generate(_view->ChooseParams());
}

void GeneratorController::Generate(const std::optional<game::MpGenParams>& params) {
  // Parameters that the view couldn't provide are logged, and the current puzzle stays.
  if (!params) return base::LogError("GeneratorController", "[GEN_MP] Unable generate by wrong params");
  node().GetInParents<MathPuzzleWindowViewController>()->Grid().SetupGridData(
      _generator.GenerateField(*params), {});
}

void GeneratorController::OnClickLike() {
  const auto code = _view->CurrentCode();
  // Only a repeat of the last added code is skipped. Liking A, A, B, A lists A, B, A. The shake
  // and the sound follow in either case.
  if (code && *code != _lastAddedCode) {
    _lastAddedCode = *code;
    _likedCodes->SetText(_likedCodes->Text() + "\n" + *code);
  }
  ShakeShowLikesButton();
  ui::PlaySound(base::SoundType::Hint);
}

void GeneratorController::ShakeShowLikesButton() {
  constexpr float Duration = 0.6f;
  constexpr int ScaleSwings = 4, RotationSwings = 5;
  constexpr float ScaleElasticity = 3, RotationElasticity = 6;
  base::Random& random = base::Runtime::Current().random;
  const base::Vec2 scaleChange{random.Range(0.0f, 0.5f), random.Range(0.0f, 0.5f)};
  const float degrees = random.Range(-30.0f, 30.0f);
  engine::Node& button = _buttons.showLikes->node();
  // A running shake is finished first, so that quick clicks don't start the next one from a button
  // that is still stretched or tilted.
  _likeAnimation.Complete();
  _likeAnimation = engine::MakeSequence(*this);
  _likeAnimation.Append(engine::PunchScale(button, scaleChange, Duration, ScaleSwings, ScaleElasticity))
      .Join(engine::PunchRotation(button, degrees, Duration, RotationSwings, RotationElasticity));
}

}  // namespace math
