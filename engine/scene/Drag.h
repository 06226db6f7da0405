#pragma once

#include <any>
#include <typeindex>

#include "engine/scene/Node.h"

// Drag and drop of a value of any type. The source begins it while it hears of a touch, and gives the
// picture that follows the finger; the picture's own position is how it is held. In the end the source
// learns whether somebody took the value.
//   drag(*this, touch, item, std::move(copyOfTheIcon), [this](bool dropped) { … });
template <class Value>
void drag(Node& source, const Touch& touch, const Value& value, std::unique_ptr<Node> picture,
          std::function<void(bool dropped)> done);

// Where a value of that type may land. Of several nodes below the finger the innermost counts.
//   takeDrops<ItemVo>(*this, {.received = [this](const ItemVo& item) { … }});
template <class Value>
struct Drops {
  std::function<void(const Value&)> received;
  std::function<void(const Value&)> entered, left;  // the finger, while it holds the value
};
template <class Value>
void takeDrops(Node& target, const Drops<Value>& drops);

// What the templates above stand on.

void dragAny(Node& source, const Touch& touch, std::any value, std::unique_ptr<Node> picture,
             std::function<void(bool)> done);

struct AnyDrops {
  Ref<Node> target;
  std::type_index type;
  std::function<void(const std::any&)> received, entered, left;
};
void takeAnyDrops(AnyDrops drops);

template <class Value>
void drag(Node& source, const Touch& touch, const Value& value, std::unique_ptr<Node> picture,
          std::function<void(bool)> done) {
  dragAny(source, touch, value, std::move(picture), std::move(done));
}

template <class Value>
void takeDrops(Node& target, const Drops<Value>& drops) {
  auto ofAny = [](const std::function<void(const Value&)>& typed) {
    return [typed](const std::any& value) {
      if (typed) typed(std::any_cast<const Value&>(value));
    };
  };
  takeAnyDrops({target, typeid(Value), ofAny(drops.received), ofAny(drops.entered), ofAny(drops.left)});
}
