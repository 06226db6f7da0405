#pragma once

#include <utility>
#include <vector>

// What stands in a table, which may be somebody else's and hold less than ours: where there is nothing, it is
// an empty row, an empty text or 0.
template <class Value>
class Listed : public std::vector<Value> {
 public:
  using std::vector<Value>::vector;
  Listed(std::vector<Value> values) : std::vector<Value>(std::move(values)) {}

  const Value& operator[](std::size_t place) const {
    return place < this->size() ? this->begin()[place] : none();
  }
  const Value& front() const { return (*this)[0]; }
  const Value& back() const { return (*this)[this->size() - 1]; }

 private:
  static const Value& none() {
    static const Value none{};
    return none;
  }
};
