// The glowing sea of fog round the explored land, with depth lines that follow its coast.

uniform highp sampler2D _Coast;       // distance from the explored land: exact, and with rounded corners
uniform vec3 _CoastArea;              // the middle of what the texture covers, and how wide that is
uniform vec3 _FogNear, _FogFar;       // its colours at the coast and far out, linear
uniform vec3 _FogShade;               // the middle of a zone that floats above it, in x and z, and how dark its shade is
uniform vec4 _FogOfWarSaturation, _FogOfWarBrightness;  // two values, and the distances from the coast where they hold
uniform vec4 _FogOfWarShape;  // clear land, the corners' radius, and how far the fog takes to close
uniform vec4 _FogOfWarDetail;  // how close the light's changes lie, how strong they are; lines a tile; degrees of drift
uniform vec4 _Horizon;       // the night's colour, and at which distance the sea has faded into it; 0: nowhere

const float FogLevel = 0.1;

vec2 CoastAt(vec2 place) { return texture(_Coast, (place - _CoastArea.xy) / _CoastArea.z + 0.5).rg; }

// Where the sun's way to the fog leads through a zone 1.5 above it.
float FogShade(vec2 place) {
    vec2 beyond = abs(place + sun.xz * (1.5 / sun.y) - _FogShade.xy) - 2.5;
    float edge = length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0);
    return _FogShade.z * smoothstep(0.7, -1.1, edge);
}

float AtDistance(vec4 range, float coast) { return mix(range.x, range.y, smoothstep(range.z, range.w, coast)); }

// The fog's colour where the line of sight meets its surface, so that drowned land and open fog agree.
vec3 FogColor(vec3 at, vec3 from) {
    vec3 sight = from - at;
    vec2 place = at.xz + sight.xz * ((FogLevel - at.y) / sight.y);
    float coast = CoastAt(place).g, time = eye.w;
    vec3 color = mix(_FogNear, _FogFar, smoothstep(0.0, 8.5, coast));
    color = mix(vec3(dot(color, vec3(0.2126, 0.7152, 0.0722))), color, AtDistance(_FogOfWarSaturation, coast));
    color *= AtDistance(_FogOfWarBrightness, coast);
    // Light drifts through it, and its lines breathe.
    float turn = radians(_FogOfWarDetail.w);
    vec2 drift = _FogOfWarDetail.x * (mat2(cos(turn), sin(turn), -sin(turn), cos(turn)) * place);
    color *= 1.0 + _FogOfWarDetail.y * sin(0.31 * drift.x + 0.23 * time) * sin(0.27 * drift.y - 0.17 * time);
    coast += 0.06 * sin(0.7 * time + 0.4 * place.x - 0.3 * place.y);
    color *= mix(vec3(1), vec3(0.38, 0.34, 0.46), FogShade(place));
    float lines = coast * _FogOfWarDetail.z, line = abs(fract(lines) - 0.5);
    float strength = smoothstep(0.05, 0.0175, line) * smoothstep(5.0, 0.24, lines) * smoothstep(0.2, 0.7, coast);
    return mix(color, mix(_FogNear, vec3(1), 0.7), strength * 0.55);
}

// How much of it lies over what is lower than the road.
float DeepFog(float height) {
    float deep = sqrt(1.0 - smoothstep(-0.95, 0.2, height));
    return deep * sqrt(deep);
}

// How much of the fog lies before a place.
float FogAmount(vec3 at) {
    float away = CoastAt(at.xz).r;
    float far = smoothstep(0.0, _FogOfWarShape.z, away - 0.5 * max(at.y, 0.3) - _FogOfWarShape.x);
    float veil = 0.34 * smoothstep(0.02, 0.3, away) * smoothstep(1.3, 0.6, at.y);
    return 1.0 - (1.0 - far) * (1.0 - DeepFog(at.y)) * (1.0 - veil);
}

vec3 AtNight(vec3 picture, vec3 at) {
    if (_Horizon.w <= 0.0) return picture;
    return mix(picture, _Horizon.rgb, smoothstep(0.15, 1.0, length(at.xz - eye.xz) / _Horizon.w));
}
