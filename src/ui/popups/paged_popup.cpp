#include "ui/popups/paged_popup.h"

#include <algorithm>

#include "engine/canvas/groups.h"
#include "engine/controls/snap_pager.h"
#include "engine/engine.h"
#include "ui/controls/pagination.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/localized_text.h"

namespace ui {

void PopupPage::Describe(engine::Fields& fields) {
  int id = Id.value_or(-1);
  fields("page", Page);
  fields("id", id);
  if (id >= 0) Id = id;
}

void PagedPopup::Describe(engine::Fields& fields) {
  CardPopup::Describe(fields);
  fields("pager", _pager);
  fields("dots", _dots);
  fields.Optional("dotsButton", _dotsButton);
  fields("nextKey", _nextKey);
  fields("doneKey", _doneKey);
  fields("backCloses", _closesOnBackKey);
}

void PagedPopup::OnInit() {
  Listen(_pager->PageChanged, [this](int) { _isChangingPage = false; });
  Listen(_pager->PageChangeStarted, [this](int newPage) { OnPageChangeStarted(newPage); });
}

void PagedPopup::OnPageChangeStarted(int newPage) {
  const bool wasAlreadyChanging = _isChangingPage;
  _isChangingPage = true;
  if (_isJumpingToPage) return;
  const int previousPage = _page;
  const bool wasSwipeTooShort = newPage == previousPage && !wasAlreadyChanging;
  if (wasSwipeTooShort) return;
  if (newPage != previousPage) RequestButtonSound();
  UpdateDotsAndButton(newPage);
  _page = newPage;
  OnPageShown(newPage, previousPage);
}

void PagedPopup::OpenPages(PagedPopupSettings settings) {
  _settings = std::move(settings);
  OpenCard(std::move(_settings.Card));
}

// --- showing and hiding

void PagedPopup::ShowLogic(Action onComplete) {
  CardPopup::ShowLogic({});
  CreatePages();
  FillPages();
  _dots->Initialize(CountPages(), 0);
  if (_dotsButton) _dotsButton->node().SetActive(CountPages() > 1);
  _dotsButtonGoesForward = true;
  _page = std::clamp(_settings.FirstPage, 0, std::max(CountPages() - 1, 0));
  // Use WhileAlive, because the popup may be destroyed while LaidOut is notifying its subscribers.
  _layoutSubscription = engine().GetLayout().LaidOut.Subscribe(WhileAlive([this] { UpdatePagerHeight(); }));
  _pager->Remeasure();
  engine::LayoutNow(node());
  ShowWithoutAnimation(_page);
  OnPageShown(_page, _page);
  Run(onComplete);
}

void PagedPopup::HideLogic(Action onComplete) {
  _layoutSubscription.Dispose();
  for (const PageNode& page : _pages)
    if (!page.id && page.node) page.node->Destroy();
  std::erase_if(_pages, [](const PageNode& page) { return !page.node; });
  _settings = {};
  CardPopup::HideLogic(std::move(onComplete));
}

engine::Node& PagedPopup::ReuseOrCreatePage(const PopupPage& page, std::vector<PageNode>& oldPages) const {
  const auto oldPage = page.Id ? std::ranges::find(oldPages, page.Id, &PageNode::id) : oldPages.end();
  if (oldPage == oldPages.end()) return page.Page.Make(_pager->Content());
  engine::Node& reusedNode = *oldPage->node;
  oldPages.erase(oldPage);
  return reusedNode;
}

void PagedPopup::CreatePages() {
  std::vector<PageNode> oldPages = std::move(_pages);
  _pages.clear();
  for (const PopupPage& page : _settings.Pages) {
    engine::Node& pageNode = ReuseOrCreatePage(page, oldPages);
    pageNode.SetAsLastSibling();
    pageNode.SetAnchors({{0, 0}, {0, 1}});
    pageNode.SetSizeDelta({pageNode.SizeDelta().x, 0});
    pageNode.SetY(0);
    pageNode.SetActive(true);
    _pages.push_back({pageNode, page.Id});
  }
  for (const PageNode& unusedPage : oldPages) unusedPage.node->Destroy();
}

void PagedPopup::FillPages() {
  if (!_settings.FillPage) return;
  for (int index = 0; index < CountPages(); ++index) _settings.FillPage(PageAt(index), index);
}

// The height of a page depends on its width and on the language, so check it after each layout.
void PagedPopup::UpdatePagerHeight() {
  auto* pagerElement = _pager->node().Get<engine::LayoutElement>();
  if (!pagerElement) return;
  float tallestPage = 0;
  for (const PageNode& page : _pages) {
    if (!page.node) continue;
    const float pageHeight = engine::RequestedSizeOf(*page.node, engine::Axis::Vertical).preferred;
    tallestPage = std::max(tallestPage, pageHeight);
  }
  const base::Vec2 oldSize = pagerElement->Preferred();
  if (tallestPage != oldSize.y) pagerElement->SetPreferred({oldSize.x, tallestPage});
}

// --- changing the page

void PagedPopup::OnSubscribe() {
  CardPopup::OnSubscribe();
  if (_dotsButton) _clicks.Listen(_dotsButton->Clicked, [this] { MoveBy(_dotsButtonGoesForward ? 1 : -1); });
}

void PagedPopup::OnButtonClicked() {
  const bool isLast = IsLast(_page);
  if (const auto onButton = _settings.OnButton) onButton(isLast);
  if (!isLast) return MoveBy(1);
  RequestButtonSound();
  ClosePopUp();
}

bool PagedPopup::OnBackKey() {
  _page == 0 && _closesOnBackKey ? ClosePopUp() : MoveBy(-1);
  return true;
}

void PagedPopup::MoveBy(int pageCount) {
  if (_page + pageCount >= 0 && _page + pageCount < CountPages()) _pager->GoToPage(_page + pageCount);
}

void PagedPopup::Snap(int page) {
  ShowWithoutAnimation(page);
  OnPageShown(page, page);
}

void PagedPopup::ShowWithoutAnimation(int page) {
  _isJumpingToPage = true;
  _pager->JumpToPage(page);
  _isJumpingToPage = false;
  UpdateDotsAndButton(_pager->Page());
}

void PagedPopup::UpdateDotsAndButton(int page) {
  if (CountPages() > 0) _dots->SetIndex(page);
  if (page == 0 || IsLast(page)) _dotsButtonGoesForward = page == 0;
  const std::string& caption = IsLast(page) ? _settings.DoneCaption : _settings.NextCaption;
  if (caption.empty()) Caption()->SetKey(IsLast(page) ? _doneKey : _nextKey);
  SetTextIfNotEmpty(Caption(), caption);
}

void PagedPopup::OnPageShown(int page, int previousPage) {
  if (const auto onPageShown = _settings.OnPageShown) onPageShown(page, previousPage);
}

}  // namespace ui
