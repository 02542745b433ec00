/*
 * Shows a chapter's picture beneath its covering pieces, and builds the animations that uncover it
 * as levels are won. Stages count from 1 and select the pieces: those before the current stage are
 * hidden, the current one is highlighted, and later ones just show their numbers. The methods that
 * set a state apply it at once, while those that create an animation return a sequence for the
 * caller to play, most of it derived from the pages before and after the win. The flare relies on
 * the order of the pieces among their siblings.
 */
#include "features/book/screens/chapter_picture.h"

#include "engine/motion/animate.h"
#include "features/book/rules/balance.h"
#include "ui/texts/plain_text.h"

namespace book {

namespace {
constexpr float InProgressHeight = 213, FinishedHeight = 173, ShrinkSeconds = 0.5f;
constexpr float PauseSeconds = 0.5f;
constexpr float RevealStartScale = 2, RevealStartAlpha = 0.3f, RevealSeconds = 0.7f;
constexpr float FlareStartX = -407, FlareSeconds = 0.5f;

// Winning a whole page removes its last piece too, so both cases count.
bool HasUncoveredPiece(const PagesChange& change) {
  return change.WasPageFinished() || change.WasStageFinished();
}
}  // namespace

// --- EventsBookStoryPicturePiece

void EventsBookStoryPicturePiece::Describe(engine::Fields& fields) {
  fields("image", _image);
  fields("text", _text);
}

void EventsBookStoryPicturePiece::SetInProgress(int levelNumber, const std::string& picture) {
  // Reverses SetFinishedState(), which hides the whole node, so the same piece can serve another
  // page.
  node().SetActive(true);
  _text->SetText(ui::ToDisplayText(levelNumber));
  if (auto* sheet = node().Find("cover/sheet")) sheet->SetActive(true);  // inactive in some older packs
  if (auto* sketch = node().Find("cover/lines/sketch")) {
    sketch->SetActive(true);
    sketch->Get<engine::Image>()->SetPicture(picture + "-sketch");
  }
  // Removes a highlight left over from an earlier page. SetInProgressState() then highlights the
  // current piece.
  SetHighlighted(false);
}

void EventsBookStoryPicturePiece::SetHighlighted(bool isNext) {
  for (const std::string_view path : {"cover/lines/rim", "step/next"})
    if (auto* highlight = node().Find(path)) highlight->SetActive(isNext);
  // The highlight has its own copy of the number, taken from `_text`, so the text must be set
  // before this is called, as SetInProgress() does.
  if (auto* number = node().Find("step/next/level")) number->Get<engine::Text>()->SetText(_text->GetText());
}

// --- EventsBookStoryPagePictureAnimation

void EventsBookStoryPagePictureAnimation::Describe(engine::Fields& fields) {
  fields("group", _group);
  fields("mask", _mask);
  fields("masked", _maskedPicture);
}

void EventsBookStoryPagePictureAnimation::SetStartValues(const EventsBookStoryPicturePiece& piece,
                                                         const engine::Image& picture) {
  // Both rectangles are measured in the space of this node's parent, so they can be compared with
  // each other and used directly for this node's position.
  const base::Rect pieceBounds = piece.node().BoundsIn(*node().Parent());
  const base::Rect pictureBounds = picture.node().BoundsIn(*node().Parent());
  _mask->SetPicture(piece.Image().GetPicture());
  node().SetSize(pieceBounds.Size());
  node().SetLocalPosition(pieceBounds.Center());
  node().SetScale(RevealStartScale);
  _maskedPicture->SetPicture(picture.PictureName());
  _maskedPicture->node().SetSize(pictureBounds.Size());
  // Cancels the offset of the mask, so that the copy lies exactly over the real picture at scale
  // 1. With the picture's centre at (0, 0) and the piece's at (120, -40), the copy is placed at
  // (-120, 40).
  _maskedPicture->node().SetLocalPosition(pictureBounds.Center() - pieceBounds.Center());
  _group->SetAlpha(RevealStartAlpha);
  // Activated last, so the node never appears with values from the previous reveal.
  node().SetActive(true);
}

engine::Sequence EventsBookStoryPagePictureAnimation::CreateSequence(EventsBookStoryPicturePiece& piece,
                                                                     const engine::Image& picture) {
  // The start values are set in a callback, so the bounds are measured when the reveal begins, and
  // not when the sequence is built. The piece and the picture are captured by reference and must
  // outlive the sequence.
  return engine::MakeSequence(*this)
      .AppendCallback([this, &piece, &picture] { SetStartValues(piece, picture); })
      .Append(engine::FadeTo(*_group, 1, RevealSeconds).SetEase(engine::Ease::InOutQuad))
      .Join(engine::ScaleTo(node(), 1.0f, RevealSeconds).SetEase(engine::Ease::InOutQuad))
      .AppendCallback([this, &piece] {
        // By now the enlarged part has reached its final size and full opacity, and looks like the
        // picture under the piece. Removing both in the same step is therefore not noticeable.
        piece.SetFinishedState();
        node().SetActive(false);
      });
}

// --- EventsBookStoryPicture

void EventsBookStoryPicture::Describe(engine::Fields& fields) {
  fields("image", _pictureImage);
  fields("piece", _picturePieces);
  fields("bar", _progressBar);
  fields("reveal", _pictureAnimation);
  fields("flare", _flare);
}

// GetPiece() can only serve every stage if the layout has the exact number of pieces.
std::string EventsBookStoryPicture::FindErrors() const {
  if (_picturePieces.empty()) return "picture_pieces_null";
  return _picturePieces.size() == PicturePiecesCount ? "" : "wrong_picture_pieces_number";
}

// Stage 1 is element 0. A stage of 0 or one beyond the last piece makes at() throw.
EventsBookStoryPicturePiece& EventsBookStoryPicture::GetPiece(int stage) const {
  return *_picturePieces.at(static_cast<std::size_t>(stage - 1));
}

void EventsBookStoryPicture::SetContentState(bool isInProgress, const std::string& picture) {
  node().SetSize(engine::Axis::Vertical, isInProgress ? InProgressHeight : FinishedHeight);
  _progressBar->node().SetActive(isInProgress);
  _pictureImage->SetPicture(picture);
}

void EventsBookStoryPicture::SetInProgressState(const EventsBookStoryPageData& page) {
  constexpr bool isInProgress = true;
  SetContentState(isInProgress, page.PictureSprite);
  const std::vector<int> pieceLevelNumbers = FindLevelsThatUncoverPieces(page.Levels);
  // The entry at position n belongs to stage n. With the numbers 3, 6, 10, 14, 20 and current
  // stage 3, pieces 1 and 2 are hidden, and pieces 3 to 5 show 10, 14 and 20.
  for (int stage = 1; const int levelNumber : pieceLevelNumbers) {
    EventsBookStoryPicturePiece& piece = GetPiece(stage);
    const bool isUncovered = stage < page.CurrentStage();
    if (isUncovered)
      piece.SetFinishedState();
    else
      piece.SetInProgress(levelNumber, page.PictureSprite);
    ++stage;
  }
  // Must follow the loop, because SetInProgress() switches the highlight off.
  GetPiece(page.CurrentStage()).SetHighlighted(true);
  _progressBar->Configure(pieceLevelNumbers, page.CurrentLevelIndex, page.LevelsCount());
}

void EventsBookStoryPicture::SetFinishedState(const std::string& picture) {
  constexpr bool isInProgress = false;
  SetContentState(isInProgress, picture);
  for (const auto& piece : _picturePieces) piece->SetFinishedState();
}

engine::Sequence EventsBookStoryPicture::CreateProgressAnimation(const PagesChange& change) {
  const EventsBookStoryPageData& previousPage = change.Previous.CurrentPage();
  const int levelsCount = previousPage.LevelsCount();
  // After a page is finished, the current page can be the next chapter, whose level index says
  // nothing about this bar. With 8 levels, winning the last one fills the bar from 7 to 8, while
  // an earlier win might move it from 3 to 4.
  const int levelsWon =
      change.WasPageFinished() ? levelsCount : change.Current.CurrentPage().CurrentLevelIndex;
  engine::Sequence animation = engine::MakeSequence(*this);
  animation.AppendInterval(PauseSeconds)
      .Append(_progressBar->CreateAnimation(previousPage.CurrentLevelIndex, levelsWon, levelsCount));
  if (!HasUncoveredPiece(change)) return animation;
  // The stage before the win identifies the piece to remove.
  animation.AppendInterval(PauseSeconds)
      .Append(_pictureAnimation->CreateSequence(GetPiece(previousPage.CurrentStage()), *_pictureImage));
  // A finished page has no further piece to highlight.
  if (change.WasPageFinished()) return animation;
  const int nextStage = change.Current.CurrentPage().CurrentStage();
  return animation.AppendCallback([this, nextStage] { GetPiece(nextStage).SetHighlighted(true); });
}

// Places the flare behind the remaining pieces, so that it only shines on the uncovered part of the picture.
engine::Sequence EventsBookStoryPicture::CreateFlareAnimation(const PagesChange& change) {
  // At stage 3, two pieces were already gone. If this win removes another, the flare covers three.
  const int uncoveredBeforeWin = change.Previous.CurrentPage().CurrentStage() - 1;
  const int uncoveredPieces = uncoveredBeforeWin + (HasUncoveredPiece(change) ? 1 : 0);
  engine::Sequence animation = engine::MakeSequence(*this);
  // The sequence stays empty, because there is nothing to shine on, and GetPiece(0) would throw.
  if (uncoveredPieces == 0) return animation;
  const auto showFlareBehindCoveredPieces = [this, &lastUncovered = GetPiece(uncoveredPieces).node()] {
    // Moving the flare to the end first keeps it from shifting the index that is read next. If the
    // last uncovered piece has index 2, the flare gets 3 and the covered pieces start at 4, so
    // they are drawn over it.
    _flare->SetAsLastSibling();
    const int indexWithoutFlare = lastUncovered.SiblingIndex();
    _flare->SetSiblingIndex(indexWithoutFlare + 1);
    _flare->SetActive(true);
  };
  return animation.AppendCallback(showFlareBehindCoveredPieces)
      .Append(engine::MoveXTo(*_flare, 0, FlareSeconds).From(FlareStartX))
      .AppendCallback([this] { _flare->SetActive(false); });
}

engine::Sequence EventsBookStoryPicture::CreateContainerSizeAnimation() {
  engine::Sequence animation = engine::MakeSequence(*this);
  // Keeps the width, and ends at the same height that SetFinishedState() sets, so switching to
  // that state afterwards causes no jump.
  animation.Append(engine::SizeTo(node(), {node().Size().x, FinishedHeight}, ShrinkSeconds));
  _progressBar->AddFadeAnimationTo(animation);
  return animation;
}

}  // namespace book
