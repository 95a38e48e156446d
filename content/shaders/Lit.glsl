/*
{ "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1], "_ColorTint": [1, 1, 1, 1], "_HouseColor": [1, 1, 1, 1] } }
*/
// An opaque surface in the light of the world. In a vertex's color, what the fourth number lacks to 1 shines at night.
#include "LitSurface"
