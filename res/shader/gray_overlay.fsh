precision mediump float;
varying vec2 v_uv;
varying vec4 v_color;
uniform sampler2D u_texture;
void main() {
    vec4 c = texture2D(u_texture, v_uv) * v_color;
    float light = dot(c.rgb, vec3(0.299, 0.587, 0.114));
    gl_FragColor = vec4(vec3(min(light * 1.35 + 0.12 * c.a, c.a)), c.a);
}
