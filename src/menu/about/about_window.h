// The "About" page, with the game's name, its version and links to the publisher. It is also part of the "Me"
// screen.
#pragma once

#include "base/terms/window_ids.h"
#include "engine/draw/image.h"
#include "engine/motion/routine.h"
#include "menu/features.h"
#include "ui/texts/localized_text.h"
#include "ui/windows/view_content.h"
#include "ui/windows/window_controller.h"

namespace menu {

class AboutContent final : public ui::AbstractViewContent {
 public:
  // Fields: icon, name, version, versionKey, moreGames, website, card
  //   link  one element for each link, with its analytics action and its button
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;

  void OnSubscribe() override;
  void Show();  // shows the version of this build and all links
  void SetText(std::string_view version) { _versionValueText->SetKey(_versionLocKey, version); }
  void SetDoneButtonActive(bool isActive);
  void SetActiveMoreGamesAndVisitSite(bool isActive);
  // Opens a web page after a short delay. Does nothing while another link is being opened.
  void OpenLink(std::string_view address);

 private:
  struct Link {
    std::string Action;
    base::Ref<ui::VardButton> Button;
    void Describe(engine::Fields& fields);  // fields: action, button
  };

  base::Ref<engine::Image> _appIcon;
  base::Ref<ui::LocalizedText> _appNameText;
  base::Ref<ui::LocalizedText> _versionValueText;
  std::string _versionLocKey;
  std::vector<Link> _links;
  base::Ref<engine::Node> _moreGames;
  base::Ref<engine::Node> _website;
  std::vector<base::Ref<engine::Node>> _cards;
  engine::RoutineHandle _delayedOpening;  // continues even if the page closes
};

class AboutWindowView final : public ui::ContentWindowView<AboutContent> {};

class AboutWindowController final : public ui::AbstractWindowController<AboutWindowView>,
                                    public ui::IOpen<AboutWindowModel> {
 public:
  std::string ScreenId() const override { return std::string(base::WindowsId::AboutWindow); }
  void Open(AboutWindowModel model) override;
  bool OnBackKey() override {
    OnBackButton();
    return true;
  }
  void OnDoneButton();
  void OnBackButton();

  // Currently unused
  void OpenLink(std::string_view address) { View().Content().OpenLink(address); }

 protected:
  void OnSubscribe() override;
  void OnShow(bool playAnimation, ui::Action onComplete) override;

 private:
  AboutWindowModel _model;
};

}  // namespace menu
