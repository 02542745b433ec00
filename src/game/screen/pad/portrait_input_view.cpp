#include "game/screen/pad/portrait_input_view.h"

#include <cmath>

#include "game/screen/pad/chuck_view.h"

namespace game {

namespace {
constexpr float PositionTolerance = 0.01f;
}  // namespace

void PortraitInputView::Describe(engine::Fields& fields) {
  InputViewBase::Describe(fields);
  fields("column", _column);
  fields("page", _pageTemplate);
  fields("pager", _pager);
  fields("dots", _pagination);
  fields("gradients", _gradients);
  fields("pageSize", _numbersChunkSize);
}

void PortraitInputView::OnCreate() {
  InputViewBase::OnCreate();
  _gradients->SetActive(false);
  Listen(_pagination->IndexChangedByClick, [this](int page) {
    if (page != _pager->Page()) _pager->GoToPage(page);
  });
  Listen(_pager->PageChangeStarted, [this](int) { _gradients->SetActive(_pager->CountPages() > 1); });
  Listen(_pager->PageChanged, [this](int page) {
    _gradients->SetActive(false);
    if (_pager->CountPages() > 1) _pagination->SetIndex(page);
  });
}

void PortraitInputView::OnFocus(bool hasFocus) {
  if (hasFocus) UpdateNumbersLayoutController();
}

void PortraitInputView::Initialize(InputModel& model) {
  InputViewBase::Initialize(model);
  _pagesMoved = _pager->Moved.Subscribe([this](base::Vec2) {
    if (Model().MaxNumber > _numbersChunkSize) ResetLongPress.Invoke();
  });
}

void PortraitInputView::Uninitialize() {
  _pagesMoved = {};
  InputViewBase::Uninitialize();
}

void PortraitInputView::UpdateNumbersLayoutController() {
  _pager->Remeasure();
  _gradients->SetActive(false);
}

bool PortraitInputView::HasSpaceForMessages() const {
  return _pager->CountPages() <= 1 && InputViewBase::HasSpaceForMessages();
}

// --- pages

void PortraitInputView::SetNumbersChunkSize(int size) {
  _numbersChunkSize = size;
  PreparePages(static_cast<int>(NumberButtons().size()));
  DistributeNumbersToPages();
}

void PortraitInputView::ArrangeNumbers(int digitCount) {
  PreparePages(digitCount);
  while (static_cast<int>(NumberButtons().size()) < digitCount) MakeNumber(*_numberChunks.back());
  const bool hasSeveralPages = digitCount > _numbersChunkSize;
  for (const auto& number : NumberButtons()) number->Button().SetDragEnabled(hasSeveralPages);
  DistributeNumbersToPages();
}

void PortraitInputView::PreparePages(int digitCount) {
  const int digitsPerPage = _numbersChunkSize;
  const int pageCount = (digitCount + digitsPerPage - 1) / digitsPerPage;
  while (std::ssize(_numberChunks) < pageCount)
    _numberChunks.emplace_back(_pageTemplate.Make(_pager->Content()));
  for (int i = 0; i < std::ssize(_numberChunks); ++i) {
    engine::Node& page = *_numberChunks[i];
    page.SetActive(i < pageCount);
    if (auto* pageSpacing = page.Get<ChuckView>()) pageSpacing->Init(digitCount, i);
  }
  constexpr int FirstPage = 0;
  _pager->Remeasure();
  _pagination->Initialize(pageCount, FirstPage);
  _pager->JumpToPage(FirstPage);
}

void PortraitInputView::DistributeNumbersToPages() {
  for (std::size_t i = 0; i < NumberButtons().size(); ++i) {
    const std::size_t page = i / static_cast<std::size_t>(_numbersChunkSize);
    if (page < _numberChunks.size()) NumberButtons()[i]->node().SetParent(_numberChunks[page].Get());
  }
}

// --- changing the page by dragging a digit button

NumberButton& PortraitInputView::MakeNumber(engine::Node& parent) {
  NumberButton& number = InputViewBase::MakeNumber(parent);
  ui::PressButton& button = number.Button();
  button.BeginDragNumber = [this](engine::Pointer& pointer) { _pager->OnDragBegin(pointer); };
  button.DragNumber = [this](engine::Pointer& pointer) { return DragPages(pointer); };
  button.EndDragNumber = [this](engine::Pointer& pointer) { _pager->OnDragEnd(pointer); };
  return number;
}

bool PortraitInputView::DragPages(engine::Pointer& pointer) {
  // If all digits are on one page, there is nothing to scroll.
  if (!_pager->canSwipe || _pager->CountPages() < 2) return false;
  const float pagerPosition = _pager->NormalisedPosition().x;
  const bool isAtFirstPage = std::abs(pagerPosition) < PositionTolerance;
  const bool isAtLastPage = std::abs(pagerPosition - 1) < PositionTolerance;
  const float movement = pointer.delta.x;
  const bool dragsBeyondFirstPage = isAtFirstPage && movement >= 0;
  const bool dragsBeyondLastPage = isAtLastPage && movement <= 0;
  if (dragsBeyondFirstPage || dragsBeyondLastPage) return false;
  pointer.endsWhenOtherFingerPresses = false;  // otherwise, pressing with another finger would end the drag
  _pager->Grab(pointer);
  _pager->OnDrag(pointer);
  return true;
}

}  // namespace game
