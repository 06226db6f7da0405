#pragma once

// What the files messageClient.xml and messageServer.xml say of the messages' numbers, where somebody has put
// them beside the configuration for a server of his own. Without them everything is as it was compiled.
void agreeOnNumbers();
