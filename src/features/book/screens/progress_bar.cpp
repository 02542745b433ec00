#include "features/book/screens/progress_bar.h"

#include <algorithm>

#include "base/text.h"
#include "engine/motion/animate.h"
#include "ui/texts/plain_text.h"

namespace book {

namespace {
constexpr float MarginAfterCounter = 23;
constexpr int MaxLevelsInSmallBar = 10;
constexpr float MaxBarScale = 1.4f;
constexpr float FillSeconds = 0.5f, BarFadeSeconds = 0.3f;
constexpr float GiftScale = 1.5f, GiftGrowSeconds = 0.4f, GiftVanishSeconds = 0.3f;

float Fraction(int part, int whole) {
  return static_cast<float>(part) / static_cast<float>(whole);
}

std::string FormatFraction(int part, int whole) {
  return ui::ToDisplayText(base::Format("{0}/{1}", part, whole));
}
}  // namespace

// --- EventsBookStoryProgressBarSeparator

void EventsBookStoryProgressBarSeparator::Describe(engine::Fields& fields) {
  fields("notch", _notch);
  fields.Optional("gift", _giftBox);
  fields.Optional("text", _text);
}

void EventsBookStoryProgressBarSeparator::Show(int levelsCount, bool hasNotch, bool hasGift) {
  _levelsCount = levelsCount;
  node().SetActive(true);
  _notch->SetActive(hasNotch);
  if (_text) _text->SetText(ui::ToDisplayText(levelsCount));
  if (!_giftBox) return;
  _giftBox->SetScale(1);
  _giftBox->SetActive(hasGift);
}

void EventsBookStoryProgressBarSeparator::HighlightGift(bool isNext) {
  if (auto* highlight = node().Find("gift/next")) highlight->SetActive(isNext);
}

void EventsBookStoryProgressBarSeparator::ChooseGiftPicture(int giftIndex) {
  const engine::Node* gifts = node().Find("gifts");
  if (!gifts) return;
  const auto pictures = gifts->Children();
  const auto* chosen = pictures[static_cast<std::size_t>(giftIndex) % pictures.size()]->Get<engine::Image>();
  for (const std::string_view path : {"gift", "gift/next"})
    node().Find(path)->Get<engine::Image>()->SetPicture(chosen->PictureName());
}

void EventsBookStoryProgressBarSeparator::ConnectLevelsOfGift(float distance) {
  auto* connection = node().Find("levels");
  if (!connection || !_giftBox) return;
  connection->SetActive(_giftBox->IsActive() && distance > 0);
  const float roundEnds = connection->Size().y;
  connection->SetSize(engine::Axis::Horizontal, distance + roundEnds);
  _giftBox->SetX(-distance / 2);
  if (_text) _text->node().SetX(-distance / 2);
}

engine::Sequence EventsBookStoryProgressBarSeparator::CreateScaleAnimation() {
  engine::Sequence animation = engine::MakeSequence(*this);
  if (!_giftBox) return animation;
  const auto disconnectLevels = [this] {
    if (auto* connection = node().Find("levels")) connection->SetActive(false);
  };
  return animation.AppendCallback(disconnectLevels)
      .Append(engine::ScaleTo(*_giftBox, GiftScale, GiftGrowSeconds))
      .Append(engine::ScaleTo(*_giftBox, 0.0f, GiftVanishSeconds));
}

// --- EventsBookStoryProgressBar

void EventsBookStoryProgressBar::Describe(engine::Fields& fields) {
  fields("group", _group);
  fields("text", _progressText);
  fields("root", _root);
  fields("line", _line);
  fields("start", _startDot);
  fields("end", _endDot);
  fields("separator", _separator);
}

void EventsBookStoryProgressBar::Configure(const std::vector<int>& pieceLevelNumbers, int levelsWon,
                                           int levelsCount) {
  _group->SetAlpha(1);
  _progressText->SetText(FormatFraction(levelsWon, levelsCount));
  if (_root->Find("chain"))
    EnlargeBar(levelsCount);
  else
    PlaceBarAfterCounter();
  ConfigureSeparators(pieceLevelNumbers, levelsWon, levelsCount);
  SetProgressBarValue(Fraction(levelsWon, levelsCount));
}

void EventsBookStoryProgressBar::PlaceBarAfterCounter() {
  const float counterWidth = _progressText->PreferredWidth() * _progressText->node().Scale().x;
  _root->SetLowerLeftOffset({counterWidth + MarginAfterCounter, _root->LowerLeftOffset().y});
}

// The fewer levels the bar connects, the larger it is. The first and the last level have the same distance
// from the edges of the picture. `_root` begins further to the left, where level 0 would be.
void EventsBookStoryProgressBar::EnlargeBar(int levelsCount) {
  const float scale = std::clamp(Fraction(MaxLevelsInSmallBar, levelsCount), 1.0f, MaxBarScale);
  const base::Rect page = node().LocalRect(), row = _root->Parent()->BoundsIn(node());
  const float margin = page.Max().x - row.Max().x;
  const float distanceOfLevels = (page.width - 2 * margin) / static_cast<float>(levelsCount - 1);
  const float barWidth = distanceOfLevels * static_cast<float>(levelsCount);
  _root->SetScale(scale);
  _root->SetLowerLeftOffset({row.width - barWidth / scale, _root->LowerLeftOffset().y});
}

void EventsBookStoryProgressBar::ConfigureSeparators(const std::vector<int>& pieceLevelNumbers, int levelsWon,
                                                     int levelsCount) {
  while (_separators.size() < pieceLevelNumbers.size())
    _separators.emplace_back(_separator.Make<EventsBookStoryProgressBarSeparator>(*_root));
  const float distanceOfLevels = _root->Size().x / static_cast<float>(levelsCount);
  int previousLevelNumber = 0;
  for (std::size_t i = 0; i < _separators.size(); ++i) {
    _separators[i]->node().SetActive(i < pieceLevelNumbers.size());
    if (i >= pieceLevelNumbers.size()) continue;
    const int levelNumber = pieceLevelNumbers[i];
    const bool isLast = i + 1 == pieceLevelNumbers.size();
    const bool hasGift = levelsWon < levelNumber;
    _separators[i]->Show(levelNumber, !isLast, hasGift);
    _separators[i]->ChooseGiftPicture(static_cast<int>(i));
    _separators[i]->node().SetX(distanceOfLevels * static_cast<float>(levelNumber));
    _separators[i]->ConnectLevelsOfGift(distanceOfLevels *
                                        static_cast<float>(levelNumber - previousLevelNumber - 1));
    previousLevelNumber = levelNumber;
  }
  HighlightNextGift(levelsWon);
}

void EventsBookStoryProgressBar::HighlightNextGift(int levelsWon) {
  bool isNext = true;
  for (const auto& separator : _separators) {
    const bool hasGift = levelsWon < separator->LevelsCount();
    separator->HighlightGift(hasGift && isNext);
    if (hasGift) isNext = false;
  }
}

// Fills the given fraction of the bar, which is as wide as `_root`. The line may be narrower than the bar. In
// that case, a smaller fraction of the line is filled, unless the bar is full.
void EventsBookStoryProgressBar::SetProgressBarValue(float fraction) {
  for (engine::Node* part : {&_line->node(), _startDot.Get(), _endDot.Get()}) part->SetActive(fraction > 0);
  const float lineWidth = _line->node().Size().x, rootWidth = _root->Size().x;
  const float fractionBeforeLine = rootWidth > 0 ? 1 - lineWidth / rootWidth : 0;
  const float reductionForShorterLine = (1 - fraction) * fractionBeforeLine;
  const float fillAmount = std::clamp(fraction - reductionForShorterLine, 0.0f, 1.0f);
  _line->SetFillAmount(fillAmount);
  _endDot->SetX(fillAmount * lineWidth);
}

engine::Sequence EventsBookStoryProgressBar::CreateAnimation(int previousLevelsWon, int levelsWon,
                                                             int levelsCount) {
  engine::Sequence animation = engine::MakeSequence(*this);
  const auto updateText = [this, levelsWon, levelsCount] {
    _progressText->SetText(FormatFraction(levelsWon, levelsCount));
  };
  const auto growBar = [this](float fraction) { SetProgressBarValue(fraction); };
  animation.AppendCallback(updateText)
      .Append(engine::Animate(*this, Fraction(previousLevelsWon, levelsCount),
                              Fraction(levelsWon, levelsCount), FillSeconds, growBar));
  const auto reachedSeparator = std::ranges::find_if(_separators, [&](const auto& separator) {
    return previousLevelsWon < separator->LevelsCount() && separator->LevelsCount() <= levelsWon;
  });
  if (reachedSeparator == _separators.end()) return animation;
  return animation.Join((*reachedSeparator)->CreateScaleAnimation()).AppendCallback([this, levelsWon] {
    HighlightNextGift(levelsWon);
  });
}

void EventsBookStoryProgressBar::AddFadeAnimationTo(engine::Sequence& sequence) {
  sequence.Join(engine::FadeTo(*_group, 0, BarFadeSeconds)).SetEase(engine::Ease::OutCubic);
}

}  // namespace book
