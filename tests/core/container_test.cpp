#include <gtest/gtest.h>

#include "core/services/attached_context.h"
#include "core/services/project_context.h"

namespace core {
namespace {

struct Service : EInitializeBase {
  explicit Service(std::string& log, std::string name) : _log(log), _name(std::move(name)) {}
  ~Service() override { _log += "~" + _name + " "; }
  void OnInitialize() override { _log += "start" + _name + " "; }
  using EInitializeBase::SetInitialized;

 private:
  std::string& _log;
  std::string _name;
};
struct B : Service {
  explicit B(std::string& log) : Service(log, "B") {}
};
struct IA {
  virtual ~IA() = default;
};
struct A : IA, Service {
  explicit A(std::string& log) : Service(log, "A") {}
  std::vector<TypeKey> Dependencies() const override { return Types<B>(); }
};

TEST(Container, StartsAServiceOnceAfterWhatItDependsOn) {
  std::string log;
  {
    ProjectContext project;
    ContextBase scene(ProjectContext::GetGlobalContext());
    ProjectContext::GetGlobalContext().RegisterContext(scene);
    auto ready = ProjectContext::AddCallback([&](IA&, B&) { log += "ready "; });
    auto stopped = ProjectContext::AddCallback([&](A&) { log += "never "; });
    A& a = project.Services().BindWithImplementation<IA>(std::make_unique<A>(log));
    project.Services().Initialize();
    B& b = scene.Bind(std::make_unique<B>(log));
    EXPECT_EQ(log, "");
    scene.Initialize();
    EXPECT_EQ(log, "startB ");
    b.SetInitialized();
    stopped.Dispose();
    a.SetInitialized();
    EXPECT_EQ(log, "startB startA ready ");
    auto atOnce = ProjectContext::AddCallback([&](A&) { log += "atonce "; });
    EXPECT_THROW(a.SetInitialized(), EMultipleInitializationException);
  }
  EXPECT_EQ(log, "startB startA ready atonce ~B ~A ");
}

TEST(Container, ASceneTakesItsServicesWithIt) {
  ProjectContext project;
  project.Services().Initialize();
  int calls = 0;
  base::Subscription waiting = ProjectContext::AddCallback([&](std::string&, int&) { ++calls; });
  {
    ContextBase scene(ProjectContext::GetGlobalContext());
    scene.Bind(std::make_unique<std::string>("scene"));
    ProjectContext::GetGlobalContext().RegisterContext(scene);
    EXPECT_EQ(*ProjectContext::GetInstance<std::string>(), "scene");
  }
  EXPECT_EQ(ProjectContext::GetInstance<std::string>(), nullptr);
  project.Services().Bind(std::make_unique<int>(1));
  EXPECT_EQ(calls, 0);
  project.Services().Bind(std::make_unique<std::string>("project"));
  EXPECT_EQ(calls, 1);
}

TEST(Container, ConstructsWhatWaitsForItsArguments) {
  struct IAds {
    virtual ~IAds() = default;
  };
  struct Ads : IAds {
    explicit Ads(int& profile) : profile(profile) {}
    int& profile;
  };
  ProjectContext project;
  std::string order;
  auto bound = ProjectContext::GetGlobalContext().TypeBound.Subscribe(
      [&](TypeKey key) { order += key.ShortName() + " "; });
  project.Services().BindConstructed<IAds>([](int& profile) { return std::make_unique<Ads>(profile); });
  EXPECT_EQ(ProjectContext::GetInstance<Ads>(), nullptr);
  int& profile = project.Services().Bind(std::make_unique<int>(7));
  ASSERT_NE(ProjectContext::GetInstance<IAds>(), nullptr);
  EXPECT_EQ(&ProjectContext::GetInstance<Ads>()->profile, &profile);
  EXPECT_EQ(order, "int IAds Ads ");
}

TEST(Container, DisposesOfAServiceWhileItsMembersAreThere) {
  struct Logs {
    std::string& log;
    std::string text;
    ~Logs() { log += "~" + text + " "; }
  };
  struct Helper final : base::DisposableObject {
    explicit Helper(std::string& log) : member{log, "helper"} {
      AddDisposable([this] { member.log += member.text + " "; });
    }
    Logs member;
  };
  struct Listener final : base::DisposableObject {
    explicit Listener(std::string& log) : member{log, "service"} {
      AddDisposable(std::make_unique<Helper>(log));
      AddDisposable([this] { member.log += member.text + " "; });
    }
    Logs member;
  };
  std::string log;
  {
    ProjectContext project;
    project.Services().Bind(std::make_unique<Listener>(log));
  }
  EXPECT_EQ(log, "helper service ~service ~helper ");
}

TEST(Container, MakesALazyServiceWhenItIsAskedFor) {
  ProjectContext project;
  int made = 0;
  project.Services().BindLazy<std::string>([&] {
    ++made;
    return std::make_unique<std::string>("late");
  });
  EXPECT_EQ(made, 0);
  EXPECT_EQ(ProjectContext::GetInstance<std::string>(), ProjectContext::GetInstance<std::string>());
  EXPECT_EQ(made, 1);
  EXPECT_THROW(project.Services().Bind(std::make_unique<std::string>()), EMultipleInstanceException);
  project.Services().Initialize();
  project.Services().Unload();
  EXPECT_EQ(ProjectContext::GetInstance<std::string>(), nullptr);
}

TEST(Container, TheProjectIsAskedBeforeAScene) {
  ProjectContext project;
  ContextBase scene(ProjectContext::GetGlobalContext());
  ProjectContext::GetGlobalContext().RegisterContext(scene);
  scene.Bind(std::make_unique<std::string>("scene"));
  project.Services().Bind(std::make_unique<std::string>("project"));
  EXPECT_EQ(ProjectContext::Get<std::string>(), "project");
  EXPECT_THROW(ProjectContext::GetGlobalContext().RegisterContext(scene), EMultipleContextException);
}

TEST(Container, AnAttachedContextWaitsForWhatItNeedsAndEndsWithItsHolder) {
  struct Late final : AttachedContext {
    std::vector<TypeKey> Dependencies() const override { return Types<B>(); }
    void InitContainer() override { Services().Bind(std::make_unique<int>(7)); }
  };
  std::string log;
  ProjectContext project;
  B& b = project.Services().Bind(std::make_unique<B>(log));
  ContextBase scene(ProjectContext::GetGlobalContext());
  scene.Bind(std::make_unique<Late>());
  scene.Initialize();
  EXPECT_EQ(ProjectContext::GetInstance<int>(), nullptr);
  b.SetInitialized();
  EXPECT_EQ(ProjectContext::Get<int>(), 7);
  scene.Unload();
  EXPECT_EQ(ProjectContext::GetInstance<int>(), nullptr);
}

}  // namespace
}  // namespace core
