/*
{ "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1] } }
*/
// The colors of surfaces, without any light.
#include "Flat"
