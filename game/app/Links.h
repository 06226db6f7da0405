#pragma once

// Joins what must not know of each other: the connection, the boxes, the prices, the back key.
void linkSubjects();
