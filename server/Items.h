#pragma once

#include "server/Session.h"

// A new item goes into the first free cell of its bag. False: the bag is full.
bool receive(Session& session, int type, int row, int source = ItemSource::Silent);
