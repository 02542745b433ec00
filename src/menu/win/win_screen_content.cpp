#include "menu/win/win_screen_content.h"

#include <algorithm>

#include "core/services/project_context.h"
#include "menu/win/win_features.h"

namespace menu {

using core::ProjectContext;

// --- conditions for the content

bool HasStarsToShow() {
  const auto* stars = ProjectContext::GetInstance<IDifficultyProgressWinScreen>();
  return stars && stars->NeedShowStarsOnWinScreen();
}

bool IsExperienceShown() {
  const auto* userProgress = ProjectContext::GetInstance<IUserProgressWinScreen>();
  const UserProgressType type = userProgress ? userProgress->Type() : UserProgressType::None;
  return type == UserProgressType::Rank1 || type == UserProgressType::Experience;
}

bool IsScoreWithoutBoard() {
  const auto* bestScores = ProjectContext::GetInstance<IBestScoresWinScreen>();
  return bestScores && bestScores->IsAvailable() && !bestScores->HasPreview();
}

// --- content

void WinScreenContent::Describe(engine::Fields& fields) {
  fields("group", _canvasGroup);
  fields("type", _type);
  fields("minHeight", _minHeight);
}

void WinScreenContent::ShowOnce() {
  if (_isShowed) return;
  _isShowed = true;
  if (_type == WinScreenContentType::Empty) return;
  const engine::Template blueprint = _type == WinScreenContentType::DiffProgress
                                         ? ProjectContext::Get<IDifficultyProgressWinScreen>().Celebration()
                                         : ProjectContext::Get<IUserProgressWinScreen>().Celebration();
  engine::Node& celebration = blueprint.Make(node());
  celebration.SetPivot({0.5f, 0.5f});
  celebration.SetAnchors({});
  celebration.SetPosition({0, 0});
  _celebration = celebration.GetInChildren<IWinScreenCelebration>();
  _celebration->Show();
}

void WinScreenContent::Clear() {
  _isShowed = false;
  node().DestroyChildren();
  node().SetActive(false);
}

void WinScreenContent::Animate() {
  if (_celebration) _celebration->Animate();
}

void WinScreenContentProvider::Describe(engine::Fields& fields) {
  fields("element", _containerLayoutElement);
  fields("default", _defaultContent);
  fields("content", _contents);
}

void WinScreenContentProvider::Show(WinScreenContentType type) {
  const auto found =
      std::ranges::find_if(_contents, [&](const auto& content) { return content->ContentType() == type; });
  if (found == _contents.end()) return;
  _activeContent = *found;
  for (const auto& content : _contents) content->node().SetActive(content == _activeContent);
  for (const auto& defaultPart : _defaultContent) defaultPart->SetActive(false);
  _activeContent->ShowOnce();
  ApplyMinHeightOfActiveContent(*_containerLayoutElement);
}

void WinScreenContentProvider::Clear() {
  if (!_activeContent) return;
  _activeContent->Clear();
  _activeContent = nullptr;
  for (const auto& defaultPart : _defaultContent) defaultPart->SetActive(true);
  _containerLayoutElement->SetMinimum({_containerLayoutElement->Minimum().x, -1});
}

void WinScreenContentProvider::SetMinHeight(engine::LayoutElement& element, float defaultValue) const {
  if (IsDefaultContent()) return element.SetPreferred({element.Preferred().x, defaultValue + _extraHeight});
  ApplyMinHeightOfActiveContent(element);
}

void WinScreenContentProvider::ApplyMinHeightOfActiveContent(engine::LayoutElement& element) const {
  if (_activeContent->MinHeight() < 0) return;
  const float height = _activeContent->MinHeight() + _extraHeight;
  element.SetMinimum({element.Minimum().x, height});
  element.SetPreferred({element.Preferred().x, height});
}

void WinScreenContentProvider::AnimateContent() {
  if (_activeContent) _activeContent->Animate();
}

// --- choice of the content

const WinScreenMainContentResolver::Candidate* WinScreenMainContentResolver::FindCandidate() const {
  const auto found =
      std::ranges::find_if(_candidates, [](const Candidate& each) { return each.condition(); });
  return found == _candidates.end() ? nullptr : &*found;
}

bool WinScreenMainContentResolver::ShowContent(WinScreenContentProvider& contentProvider) const {
  const Candidate* candidate = FindCandidate();
  if (!candidate) return true;
  contentProvider.Show(candidate->type);
  return candidate->type != WinScreenContentType::Empty;
}

}  // namespace menu
