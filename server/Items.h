#pragma once

#include "server/Session.h"

// A new item goes into the first free cell of its bag. False: the bag is full.
bool receive(Session& session, int type, int row, int source = ItemSource::Silent);

// What a hero wears goes into the bags. False, and nothing has moved, when one is full.
bool undress(Session& session, int heroId);

void tellMagicWeapon(Session& session, const Item& item);
