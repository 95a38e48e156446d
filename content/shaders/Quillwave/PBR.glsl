/*
{ "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1], "_ColorTint": [1, 1, 1, 1], "_HouseColor": [1, 1, 1, 1] } }
*/
// The floor of battlefields, and the ribbons of fast units. While these charge, PBRStreak replaces this shader.
#include "LitSurface"
