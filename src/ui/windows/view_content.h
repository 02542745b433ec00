// The content of windows such as the options. Because it isn't part of the window's view, the "Me" screen can
// show it, too.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "ui/controls/vard_button.h"
#include "ui/windows/base_window_view.h"

namespace ui {

enum class ThemeState;

// The base class of such contents. It connects the back button and the "Done" button.
class AbstractViewContent : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: back and backgroundBack (both optional), done
  // Starts to accept input, and calls these functions when the player taps the back or the "Done" button.
  void Subscribe(const std::function<void()>& onBack, const std::function<void()>& onDone);
  // Derived classes extend these two functions to connect their other buttons.
  virtual void OnSubscribe();
  virtual void OnUnsubscribe() { _clicks.Clear(); }
  virtual void OnThemeChanged(const Palette& /*palette*/, ThemeState /*themeState*/) {}

 protected:
  base::Ref<VardButton> _backButton;
  base::Ref<VardButton> _backgroundBackButton;  // covers the area beside the content
  base::Ref<VardButton> _doneButton;
  Clicks _clicks;  // cleared when the window stops accepting input
};

// The view of a window that consists of one AbstractViewContent.
template <class ViewContent>
class ContentWindowView : public BaseWindowView {
 public:
  void Describe(engine::Fields& fields) override {  // Fields: content; plus those of BaseWindowView
    BaseWindowView::Describe(fields);
    fields("content", _content);
  }
  ViewContent& Content() const { return *_content; }

 protected:
  void OnUnsubscribe() override { _content->OnUnsubscribe(); }

 private:
  base::Ref<ViewContent> _content;
};

}  // namespace ui
