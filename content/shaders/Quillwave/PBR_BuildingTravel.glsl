/*
{ "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1], "_ColorTint": [1, 1, 1, 1], "_HouseColor": [1, 1, 1, 1],
                  "_enable_stipple": 0, "StippleTime": 0 } }
*/
// Armies on the march: like Lit, but they can dissolve in dots.
#include "LitSurface"
