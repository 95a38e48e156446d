/*
{ "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1], "_ColorTint": [1, 1, 1, 1], "_HouseColor": [1, 1, 1, 1] } }
*/
// An opaque, lit surface. The further the alpha of a vertex color is below 1, the more the surface glows at night.
#include "LitSurface"
