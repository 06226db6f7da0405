#pragma once

// Leads the player to buy gold, in the shop of the distribution channel. The game server tells what he got.
void platformPay();
void duanxinchongzhi();  // the same by text message, where platformRun() offers that
