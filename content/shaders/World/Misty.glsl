/*
{ "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1], "_ColorTint": [1, 1, 1, 1], "_HouseColor": [1, 1, 1, 1],
                  "_Mist": [0.66, 0.76, 0.81, 0.62] } }
*/
// Objects that stand in the mist.
#include "InMist"
