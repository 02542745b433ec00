// A popup with several pages, used for tutorials and rewards. Dots show the current page. The button leads to
// the next page and, on the last page, closes the popup.
//
//   class RewardPopup final : public ui::PagedPopup {};
//   windows.Open<RewardPopup>(ui::PagedPopupSettings{.Card = {.ScreenId = "reward"}, .Pages = pages}, true);
//
// Derive a class for each design, and give it a layout that uses layouts/popups/paged. Each page needs a
// Column or a LayoutElement, which determines its height. If the pager has a LayoutElement, the pager becomes
// as tall as the tallest page. The back key returns to the previous page.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/scene/layout.h"
#include "ui/popups/card_popup.h"

namespace engine {
class SnapPager;
}

namespace ui {

class Pagination;

struct PopupPage {
  engine::Template Page;
  // If a page has an id, its node is kept when the popup closes, and reused when the popup opens again with
  // the same page id. The nodes of other pages are destroyed.
  std::optional<int> Id;
  void Describe(engine::Fields& fields);  // Fields: page, id
};

struct PagedPopupSettings {
  CardPopupSettings Card;
  std::vector<PopupPage> Pages;
  int FirstPage = 0;
  std::string NextCaption;
  std::string DoneCaption;
  std::function<void(engine::Node& page, int index)> FillPage;  // called each time the popup opens
  // Called whenever a page is shown. When the popup opens, both arguments are the first page.
  std::function<void(int page, int from)> OnPageShown;
  // Called before the popup shows the next page or closes.
  std::function<void(bool isLastPage)> OnButton;
};

class PagedPopup : public CardPopup, public IOpen<PagedPopupSettings> {
 public:
  // Fields, plus those of CardPopup:
  //   pager, dots, nextKey, doneKey
  //   dotsButton: optional; each tap goes one page forward, or back again after the last page
  //   backCloses: whether the back key closes the popup on the first page
  void Describe(engine::Fields& fields) override;
  void Open(PagedPopupSettings settings) override;
  bool OnBackKey() override;

  int CurrentPage() const { return _page; }
  int CountPages() const { return static_cast<int>(_pages.size()); }
  engine::Node& PageAt(int index) const { return *_pages.at(static_cast<std::size_t>(index)).node; }
  // Shows a page without animation. The button still continues from the page that was shown before this call.
  void Snap(int page);

 protected:
  void OnInit() override;
  void OnSubscribe() override;
  void ShowLogic(Action onComplete) override;
  void HideLogic(Action onComplete) override;
  void OnButton() override;
  // Called when the popup opens and whenever the page changes. It can be called twice for the same page, if
  // the player interrupts a page change by dragging and then lets it continue.
  virtual void OnPageShown(int page, int from);

 private:
  struct MadePage {
    base::Ref<engine::Node> node;
    std::optional<int> id;
  };
  bool IsLast(int page) const { return page + 1 >= CountPages(); }
  void MakePages();
  void FitHeight();
  void ShowPosition(int page);
  void JumpTo(int page);
  void GoBy(int by);

  base::Ref<engine::SnapPager> _pager;
  base::Ref<Pagination> _dots;
  base::Ref<VardButton> _dotsButton;
  std::string _nextKey = "common_next";
  std::string _doneKey = "common_ok";
  bool _backCloses = false;

  PagedPopupSettings _settings;
  std::vector<MadePage> _pages;
  int _page = 0;
  bool _dotsGoForward = true;
  bool _isMoving = false;
  bool _isMovedByCode = false;
  base::Subscription _onLaidOut;
};

}  // namespace ui
