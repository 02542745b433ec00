// A popup with several pages, dots and one button, which shows "next" until the last page. It is used for
// tutorials and rewards.
//
//   class RewardPopup final : public ui::PagedPopup {};
//   windows.Open<RewardPopup>(ui::PagedPopupSettings{.Card = {.ScreenId = "reward"}, .Pages = pages}, true);
//
// Each design is a class of its own. Its layout uses layouts/popups/paged. A Column or a LayoutElement
// determines the height of each page. If the pager has a LayoutElement, it gets the height of the highest
// page. The back key goes back to the previous page.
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
  // If a page has an id, its node is kept and reused if the next opening has a page with the same id.
  // Otherwise, the node is destroyed when the popup closes.
  std::optional<int> Id;
  void Describe(engine::Fields& fields);  // Fields: page, id
};

struct PagedPopupSettings {
  CardPopupSettings Card;
  std::vector<PopupPage> Pages;
  int FirstPage = 0;
  std::string NextCaption;
  std::string DoneCaption;
  std::function<void(engine::Node& page, int index)> FillPage;  // called at each opening
  // Called for each page that is shown. For the first page, both arguments are the same.
  std::function<void(int page, int from)> OnPageShown;
  // Called before the popup shows the next page or closes.
  std::function<void(bool isLastPage)> OnButton;
};

class PagedPopup : public CardPopup, public IOpen<PagedPopupSettings> {
 public:
  // Fields: those of CardPopup, pager, dots, dotsButton (optional; taps go to the last page step by step, and
  // back again), nextKey, doneKey, backCloses (whether the back key closes the popup on the first page)
  void Describe(engine::Fields& fields) override;
  void Open(PagedPopupSettings settings) override;
  bool OnBackKey() override;

  int CurrentPage() const { return _page; }
  int CountPages() const { return static_cast<int>(_pages.size()); }
  engine::Node& PageAt(int index) const { return *_pages.at(static_cast<std::size_t>(index)).node; }
  // Shows the page immediately. The button still continues from the page that was shown before.
  void Snap(int page);

 protected:
  void OnInit() override;
  void OnSubscribe() override;
  void ShowLogic(Action onComplete) override;
  void HideLogic(Action onComplete) override;
  void OnButton() override;
  // Called at the opening and for each change of the page. If a drag interrupts a change and the pager then
  // continues to the same page, it is called again.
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
