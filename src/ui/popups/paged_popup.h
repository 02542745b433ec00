// A few pages with dots and one button, which reads "next" until the last page: tutorials and rewards.
//
//   class RewardPopup final : public ui::PagedPopup {};
//   windows.Open<RewardPopup>(ui::PagedPopupSettings{.Card = {.ScreenId = "reward"}, .Pages = pages}, true);
//
// Each look is a type of its own, with a template that uses layouts/popups/paged.
// A page says how high it is by a Column or a LayoutElement; a pager with a LayoutElement gets the height of
// the highest. The back key turns back.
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
  // With an id its node is kept for the next opening that has it, too; without, until the popup has gone.
  std::optional<int> Id;
  void Describe(engine::Fields& fields);  // page, id
};

struct PagedPopupSettings {
  CardPopupSettings Card;
  std::vector<PopupPage> Pages;
  int FirstPage = 0;
  std::string NextCaption;
  std::string DoneCaption;
  std::function<void(engine::Node& page, int index)> FillPage;  // with each showing, before it is measured
  std::function<void(int page, int from)> OnPageShown;          // the first one, too, as from itself
  std::function<void(bool isLastPage)> OnButton;                // before it turns or closes
};

class PagedPopup : public CardPopup, public IOpen<PagedPopupSettings> {
 public:
  // And: pager, dots, dotsButton (taps walk to the last page and back; may be left out), nextKey, doneKey,
  // backCloses (on the first page)
  void Describe(engine::Fields& fields) override;
  void Open(PagedPopupSettings settings) override;
  bool OnBackKey() override;

  int CurrentPage() const { return _page; }
  int CountPages() const { return static_cast<int>(_pages.size()); }
  engine::Node& PageAt(int index) const { return *_pages.at(static_cast<std::size_t>(index)).node; }
  void Snap(int page);  // shows it at once; the button still goes on from the page before

 protected:
  void OnInit() override;
  void OnSubscribe() override;
  void ShowLogic(Action onComplete) override;
  void HideLogic(Action onComplete) override;
  void OnButton() override;
  // With every move, also when a drag has held one up and it goes on to the same page.
  virtual void OnPageShown(int page, int from);

 private:
  struct MadePage {
    base::Ref<engine::Node> node;
    std::optional<int> id;
  };
  bool IsLast(int page) const { return page + 1 >= CountPages(); }
  void MakePages();
  void FitHeight();
  void ShowPlace(int page);
  void JumpTo(int page);
  void Turn(int by);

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
