#pragma once

#include "engine/scene/Node.h"

// The flowers that others have sent, until the player has taken a look at them.
class SendFlowerBox : public Node {
 public:
  SendFlowerBox();

 private:
  void updata();
};
