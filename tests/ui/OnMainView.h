#pragma once

#include "game/ui/MainView.h"
#include "tests/TestFolder.h"
#include "tests/engine/OnStage.h"

// A main view to show screens on, and a folder for files that a test makes up.
class OnMainView : public Drawn {
 protected:
  OnMainView() { stage.root().add<MainView>(); }

  TestFolder folder;
};
