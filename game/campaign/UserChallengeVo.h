#pragma once

// How far the player has come in the challenges.
struct UserChallengeVo {
  int challengeMapId = 0;
  int challengeNowPointId = 0;  // to be fought next

  // After a win: where the player stands, and how it goes on in the map that was fought. Map 0 and morale -1
  // are untold.
  void updateData(int mapId, int pointId, int foughtMapId, int nextPointId, int remainFightTime, int morale);
};

struct UserChallengeDataChange {};
