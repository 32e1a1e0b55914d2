attribute vec2 a_position;
attribute vec2 a_uv;
attribute vec4 a_color;
uniform mat4 u_matrix;
varying vec2 v_uv;
varying vec4 v_color;
void main() {
    gl_Position = u_matrix * vec4(a_position, 0.0, 1.0);
    v_uv = a_uv;
    v_color = a_color;
}
