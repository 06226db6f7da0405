#pragma once

#include <string>

#include "server/World.h"

// What players and lords say in the chat.
void sayToWorld(World& world, const Player& speaker, const std::string& words);
void whisper(Session& speaker, Session& listener, const std::string& words);  // both read it

// False: he has to rest first, and is told so.
bool hasBreath(Session& speaker, Allowance Manners::*lines);

// Lords answer whoever whispers to them, and thank for flowers: a little later, or when both are there.
void letAnswer(World& world, const Player& lord, const Player& player, const std::string& words);
void letThank(World& world, const Player& lord, const Player& player);

// Something that he really has, but none of the kinds that were just told, by ChatText::…
void tellOfDeed(World& world, const Player& lord, std::vector<int>& told);
