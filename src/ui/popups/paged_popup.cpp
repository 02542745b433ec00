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
  fields("backCloses", _backCloses);
}

void PagedPopup::OnInit() {
  Listen(_pager->PageChanged, [this](int) { _isMoving = false; });
  Listen(_pager->PageChangeStarted, [this](int page) {
    const bool wasMoving = std::exchange(_isMoving, true);
    if (_isMovedByCode || (page == _page && !wasMoving)) return;
    if (page != _page) RequestButtonSound();
    ShowPosition(page);
    OnPageShown(page, std::exchange(_page, page));
  });
}

void PagedPopup::Open(PagedPopupSettings settings) {
  _settings = std::move(settings);
  OpenCard(std::move(_settings.Card));
}

// --- showing and hiding

void PagedPopup::ShowLogic(Action onComplete) {
  CardPopup::ShowLogic({});
  MakePages();
  _dots->Initialize(CountPages(), 0);
  if (_dotsButton) _dotsButton->node().SetActive(CountPages() > 1);
  _dotsGoForward = true;
  _page = std::clamp(_settings.FirstPage, 0, std::max(CountPages() - 1, 0));
  // Use WhileAlive, because the popup may be unloaded without being hidden first.
  _onLaidOut = engine().GetLayout().LaidOut.Subscribe(WhileAlive([this] { FitHeight(); }));
  _pager->Remeasure();
  engine::LayoutNow(node());
  JumpTo(_page);
  OnPageShown(_page, _page);
  Run(onComplete);
}

void PagedPopup::HideLogic(Action onComplete) {
  _onLaidOut.Dispose();
  for (const MadePage& page : _pages)
    if (!page.id && page.node) page.node->Destroy();
  std::erase_if(_pages, [](const MadePage& page) { return !page.node; });
  _settings = {};
  CardPopup::HideLogic(std::move(onComplete));
}

void PagedPopup::MakePages() {
  std::vector<MadePage> old = std::exchange(_pages, {});
  for (const PopupPage& newPage : _settings.Pages) {
    const auto kept = newPage.Id ? std::ranges::find(old, newPage.Id, &MadePage::id) : old.end();
    engine::Node& page = kept != old.end() ? *kept->node : newPage.Page.Make(_pager->Content());
    if (kept != old.end()) old.erase(kept);
    page.SetAsLastSibling();
    page.SetAnchors({{0, 0}, {0, 1}});
    page.SetSizeDelta({page.SizeDelta().x, 0});
    page.SetY(0);
    page.SetActive(true);
    _pages.push_back({page, newPage.Id});
  }
  for (const MadePage& page : old) page.node->Destroy();
  if (!_settings.FillPage) return;
  for (int index = 0; index < CountPages(); ++index) _settings.FillPage(PageAt(index), index);
}

// The height of a page depends on its width and on the language, so check it after each layout.
void PagedPopup::FitHeight() {
  auto* pagerElement = _pager->node().Get<engine::LayoutElement>();
  if (!pagerElement) return;
  float height = 0;
  for (const MadePage& page : _pages)
    if (page.node)
      height = std::max(height, engine::RequestedSizeOf(*page.node, engine::Axis::Vertical).preferred);
  if (height != pagerElement->Preferred().y)
    pagerElement->SetPreferred({pagerElement->Preferred().x, height});
}

// --- changing the page

void PagedPopup::OnSubscribe() {
  CardPopup::OnSubscribe();
  if (_dotsButton) _clicks.Listen(_dotsButton->Clicked, [this] { GoBy(_dotsGoForward ? 1 : -1); });
}

void PagedPopup::OnButton() {
  const bool isLast = IsLast(_page);
  if (const auto onButton = _settings.OnButton) onButton(isLast);
  if (!isLast) return GoBy(1);
  RequestButtonSound();
  ClosePopUp();
}

bool PagedPopup::OnBackKey() {
  _page == 0 && _backCloses ? ClosePopUp() : GoBy(-1);
  return true;
}

void PagedPopup::GoBy(int by) {
  if (_page + by >= 0 && _page + by < CountPages()) _pager->GoToPage(_page + by);
}

void PagedPopup::Snap(int page) {
  JumpTo(page);
  OnPageShown(page, page);
}

void PagedPopup::JumpTo(int page) {
  _isMovedByCode = true;
  _pager->JumpToPage(page);
  _isMovedByCode = false;
  ShowPosition(_pager->Page());
}

void PagedPopup::ShowPosition(int page) {
  if (CountPages() > 0) _dots->SetIndex(page);
  if (page == 0 || IsLast(page)) _dotsGoForward = page == 0;
  const std::string& caption = IsLast(page) ? _settings.DoneCaption : _settings.NextCaption;
  if (caption.empty()) Caption()->SetKey(IsLast(page) ? _doneKey : _nextKey);
  SetShownText(Caption(), caption);
}

void PagedPopup::OnPageShown(int page, int from) {
  if (const auto onPageShown = _settings.OnPageShown) onPageShown(page, from);
}

}  // namespace ui
