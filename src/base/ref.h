// A pointer that becomes empty when its object is destroyed.
//
//   Ref<Text> _digit;                 // a member; nobody has to clear it
//   if (_digit) _digit->SetText("5");
//
// Dereferencing an empty Ref throws std::logic_error. The object's class must derive from Tracked, as nodes,
// components and pictures do. Use Ref only on the main thread.
#pragma once

#include <type_traits>
#include <utility>

namespace base {

class Tracked {
 public:
  // Counts the references to the object, including one for the object itself. The link is deleted when the
  // object and all references to it are gone.
  struct Link {
    int references = 0;
    bool isAlive = true;
  };

  Tracked() = default;
  Tracked(const Tracked&) {}
  Tracked& operator=(const Tracked&) { return *this; }

  Link* GetLink() const {
    if (!_link) _link = new Link{1, true};
    return _link;
  }

 protected:
  ~Tracked() {
    EndReferences();
    if (_link && --_link->references == 0) delete _link;
  }
  // Empties all references to this object, even though the object itself may exist a moment longer.
  void EndReferences() { GetLink()->isAlive = false; }

 private:
  mutable Link* _link = nullptr;
};

[[noreturn]] void ThrowEmptyRef(const char* function);

template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : _object(object), _link(object ? AddReference(LinkOf(object)) : nullptr) {}
  Ref(T& object) : Ref(&object) {}
  Ref(const Ref& other) : _object(other._object), _link(AddReference(other._link)) {}
  Ref(Ref&& other) noexcept
      : _object(std::exchange(other._object, nullptr)), _link(std::exchange(other._link, nullptr)) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}
  Ref& operator=(Ref other) noexcept {
    std::swap(_object, other._object);
    std::swap(_link, other._link);
    return *this;
  }
  ~Ref() {
    if (_link && --_link->references == 0) delete _link;
  }

  T* Get() const { return _link && _link->isAlive ? _object : nullptr; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!_link || !_link->isAlive) ThrowEmptyRef(__PRETTY_FUNCTION__);
    return *_object;
  }
  explicit operator bool() const { return Get() != nullptr; }
  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

 private:
  static Tracked::Link* AddReference(Tracked::Link* link) {
    if (link) ++link->references;
    return link;
  }
  // Also accepts an interface that doesn't derive from Tracked, as long as the implementing class does.
  static Tracked::Link* LinkOf(T* object) {
    if constexpr (std::is_base_of_v<Tracked, T>)
      return object->GetLink();
    else
      return dynamic_cast<const Tracked&>(*object).GetLink();
  }

  T* _object = nullptr;
  Tracked::Link* _link = nullptr;
};

}  // namespace base
