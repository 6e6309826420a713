// Blurs a picture a little more with each step: 0 and 1 look _BlurOffset pixels away in four directions. 2 lays the
// blurred picture over the sharp one, but for a circle round the chosen building, and takes out colour and light.
#include "Full.glsl"

#ifdef FRAGMENT
uniform float _BlurOffset;
uniform float _Weight, _BlurMaskRadius, _BlurMaskSmoothness, _Saturation;
uniform vec4 _Color, _Sharp;
uniform sampler2D _CameraPicture;

void main() {
    vec2 size = vec2(textureSize(source, 0)), away = _BlurOffset / size;
#if PASS < 2
    color = 0.25 * (texture(source, uv + away) + texture(source, uv - away) +
                    texture(source, uv + vec2(away.x, -away.y)) + texture(source, uv + vec2(-away.x, away.y)));
#else
    float far = length((uv - _Sharp.xy) * vec2(size.x / size.y, 1));
    float weight = _Weight * (_BlurMaskRadius > 0.0 ? smoothstep(_BlurMaskRadius, _BlurMaskRadius + _BlurMaskSmoothness + 1e-4, far) : 1.0);
    vec3 sharp = texture(_CameraPicture, uv).rgb, soft = texture(source, uv).rgb;
    float grey = dot(soft, vec3(0.299, 0.587, 0.114));
    color = vec4(mix(sharp, mix(vec3(grey), soft, _Saturation) * _Color.rgb, weight), 1);
#endif
}
#endif
