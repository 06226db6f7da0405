/*
 * Installs the trace view, which starts out hidden, then lets F1 bring it up and showTrace(false)
 * put it away; two steps pass before it is looked for.
 */
#include "game/ui/TraceView.h"

#include "engine/platform/Log.h"
#include "game/core/TraceConsole.h"
#include "tests/engine/OnStage.h"

namespace {

TEST_F(OnStage, theTraceShowsWhenItIsAskedFor) {
  keepTrace();
  clearTrace();
  installTraceView();
  Node& view = stage.system().child(0);
  EXPECT_FALSE(view.visible());

  stage.key({.key = Key::F1});
  trace("the gate is open");
  stage.steps(2);
  EXPECT_TRUE(view.visible());
  showTrace(false);
  EXPECT_FALSE(view.visible());
  traceTo(nullptr);
}

}  // namespace
