/*
{ "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1], "_ColorTint": [1, 1, 1, 1], "_HouseColor": [1, 1, 1, 1] } }
*/
// What stands in a scene and is no building.
#include "LitSurface"
