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
  Listen(_pager->PageChangeStarted, [this](int page) {
    const bool wasMoving = std::exchange(_isChangingPage, true);
    if (_isChangedByCode || (page == _page && !wasMoving)) return;
    if (page != _page) RequestButtonSound();
    UpdateDotsAndButton(page);
    const int previousPage = std::exchange(_page, page);
    OnPageShown(page, previousPage);
  });
}

void PagedPopup::Open(PagedPopupSettings settings) {
  _settings = std::move(settings);
  OpenCard(std::move(_settings.Card));
}

// --- showing and hiding

void PagedPopup::ShowLogic(Action onComplete) {
  CardPopup::ShowLogic({});
  CreatePages();
  _dots->Initialize(CountPages(), 0);
  if (_dotsButton) _dotsButton->node().SetActive(CountPages() > 1);
  _dotsButtonGoesForward = true;
  _page = std::clamp(_settings.FirstPage, 0, std::max(CountPages() - 1, 0));
  // Use WhileAlive, because the popup may be unloaded without being hidden first.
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

void PagedPopup::CreatePages() {
  std::vector<PageNode> oldPages = std::exchange(_pages, {});
  for (const PopupPage& newPage : _settings.Pages) {
    const auto reusedPage =
        newPage.Id ? std::ranges::find(oldPages, newPage.Id, &PageNode::id) : oldPages.end();
    engine::Node& page =
        reusedPage != oldPages.end() ? *reusedPage->node : newPage.Page.Make(_pager->Content());
    if (reusedPage != oldPages.end()) oldPages.erase(reusedPage);
    page.SetAsLastSibling();
    page.SetAnchors({{0, 0}, {0, 1}});
    page.SetSizeDelta({page.SizeDelta().x, 0});
    page.SetY(0);
    page.SetActive(true);
    _pages.push_back({page, newPage.Id});
  }
  for (const PageNode& page : oldPages) page.node->Destroy();
  if (!_settings.FillPage) return;
  for (int index = 0; index < CountPages(); ++index) _settings.FillPage(PageAt(index), index);
}

// The height of a page depends on its width and on the language, so check it after each layout.
void PagedPopup::UpdatePagerHeight() {
  auto* pagerElement = _pager->node().Get<engine::LayoutElement>();
  if (!pagerElement) return;
  float height = 0;
  for (const PageNode& page : _pages)
    if (page.node)
      height = std::max(height, engine::RequestedSizeOf(*page.node, engine::Axis::Vertical).preferred);
  if (height != pagerElement->Preferred().y)
    pagerElement->SetPreferred({pagerElement->Preferred().x, height});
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
  _isChangedByCode = true;
  _pager->JumpToPage(page);
  _isChangedByCode = false;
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
