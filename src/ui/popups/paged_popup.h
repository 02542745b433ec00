// A popup with several pages, used for tutorials and rewards. Dots show the current page. The button leads to
// the next page and, on the last page, closes the popup.
//
//   class RewardPopup final : public ui::PagedPopup, public ui::IOpen<Reward> {
//    public:
//     void Open(Reward reward) override {
//       OpenPages({.Card = {.ScreenId = "reward"}, .Pages = reward.pages});
//     }
//   };
//   windows.Open<RewardPopup>(reward, AsPopup);
//
// Derive a class for each design, and give it a layout that uses layouts/popups/paged. Each page needs a
// Column or a LayoutElement, which determines its height. The back key returns to the previous page.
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
  // A page with an id is kept when the popup closes, and reused the next time. This has no effect in one-off
  // popups, which are destroyed when they close.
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
  // Called whenever a page is shown. When the popup opens, both arguments are the same.
  std::function<void(int page, int previousPage)> OnPageShown;
  // Called before the popup shows the next page or closes.
  std::function<void(bool isLastPage)> OnButton;
};

class PagedPopup : public CardPopup {
 public:
  // Fields, plus those of CardPopup:
  //   pager, dots, nextKey, doneKey
  //   dotsButton: optional; taps go forward page by page to the last one, then back page by page
  //   backCloses: whether the back key closes the popup on the first page
  void Describe(engine::Fields& fields) override;
  bool OnBackKey() override;

  int CurrentPage() const { return _page; }
  int CountPages() const { return static_cast<int>(_pages.size()); }
  engine::Node& PageAt(int index) const { return *_pages.at(static_cast<std::size_t>(index)).node; }
  // Shows a page without animation. CurrentPage() doesn't change, so the buttons and the back key still start
  // from the previous page.
  void Snap(int page);

 protected:
  void OpenPages(PagedPopupSettings settings);  // call this in Open
  void OnInit() override;
  void OnSubscribe() override;
  void ShowLogic(Action onComplete) override;
  void HideLogic(Action onComplete) override;
  void OnButtonClicked() override;
  // Called when the popup opens and whenever the page changes. Can be called twice for the same page.
  virtual void OnPageShown(int page, int previousPage);

 private:
  struct PageNode {
    base::Ref<engine::Node> node;
    std::optional<int> id;
  };
  bool IsLast(int page) const { return page + 1 >= CountPages(); }
  void OnPageChangeStarted(int newPage);
  void CreatePages();
  void FillPages();
  engine::Node& ReuseOrCreatePage(const PopupPage& page, std::vector<PageNode>& oldPages) const;
  void UpdatePagerHeight();
  void UpdateDotsAndButton(int page);
  void ShowWithoutAnimation(int page);
  void MoveBy(int pageCount);

  base::Ref<engine::SnapPager> _pager;
  base::Ref<Pagination> _dots;
  base::Ref<VardButton> _dotsButton;
  std::string _nextKey = "common_next";
  std::string _doneKey = "common_ok";
  bool _closesOnBackKey = false;

  PagedPopupSettings _settings;
  std::vector<PageNode> _pages;
  int _page = 0;
  bool _dotsButtonGoesForward = true;
  bool _isChangingPage = false;
  bool _isJumpingToPage = false;
  base::Subscription _layoutSubscription;
};

}  // namespace ui
