/*
{ "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1] } }
*/
#include "Flat"
